#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <thread>
#include <vector>

// A small server on the loopback address, on a free port.
class Loopback {
public:
    using Answer = std::function<std::string(const std::string& request)>; // an empty answer: none comes
    static std::unique_ptr<Loopback> Web(Answer body);                     // the whole answer, head and body
    static std::unique_ptr<Loopback> Datagrams(Answer answer);
    ~Loopback();
    std::string Host() const { return "127.0.0.1:" + std::to_string(port); }

protected:
    Loopback(int type, std::function<void(int socket)> serve); // a connection, or the socket itself for datagrams
    int port = 0;

private:
    void Run(int type);
    int listener;
    std::atomic<bool> stopping = false;
    std::function<void(int socket)> serve;
    std::thread server;
};

// Speaks as much of the mail protocol as a client needs: greeting, encryption, login, one letter after the other.
class MailServer : public Loopback {
public:
    enum Fault { None, Refuses, CutsOff, Hangs };
    explicit MailServer(const std::string& certificateFile, Fault fault = None); // writes its own certificate there
    ~MailServer();
    std::vector<std::string> talk, letters; // read them once the mail was sent

private:
    struct Keys;
    void Serve(int socket);
    std::unique_ptr<Keys> keys;
    const Fault fault;
};
