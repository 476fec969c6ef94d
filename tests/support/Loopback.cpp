#include "tests/support/Loopback.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>

Loopback::Loopback(int type, std::function<void(int socket)> serve)
    : listener(socket(AF_INET, type, 0)), serve(std::move(serve)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    auto* any = reinterpret_cast<sockaddr*>(&address);
    if (bind(listener, any, length) || getsockname(listener, any, &length) ||
        (type == SOCK_STREAM && listen(listener, 8)))
        throw std::runtime_error("no free port");
    port = ntohs(address.sin_port);
    server = std::thread(&Loopback::Run, this, type);
}
Loopback::~Loopback() {
    stopping = true;
    if (server.joinable()) server.join();
    close(listener);
}
void Loopback::Run(int type) {
    while (!stopping) {
        pollfd arrival{listener, POLLIN, 0};
        if (poll(&arrival, 1, 20) <= 0) continue;
        if (type == SOCK_DGRAM) {
            serve(listener);
            continue;
        }
        int connection = accept(listener, nullptr, nullptr);
        serve(connection);
        close(connection);
    }
}

std::unique_ptr<Loopback> Loopback::Web(Answer body) {
    return std::unique_ptr<Loopback>(new Loopback(SOCK_STREAM, [body](int socket) {
        std::string request;
        char buffer[4096];
        while (request.find("\r\n\r\n") == std::string::npos) {
            ssize_t count = recv(socket, buffer, sizeof buffer, 0);
            if (count <= 0) return;
            request.append(buffer, std::size_t(count));
        }
        std::string answer = body(request);
        send(socket, answer.data(), answer.size(), MSG_NOSIGNAL);
    }));
}
std::unique_ptr<Loopback> Loopback::Datagrams(Answer answer) {
    return std::unique_ptr<Loopback>(new Loopback(SOCK_DGRAM, [answer](int socket) {
        char buffer[4096];
        sockaddr_storage from{};
        socklen_t length = sizeof from;
        auto* sender = reinterpret_cast<sockaddr*>(&from);
        ssize_t count = recvfrom(socket, buffer, sizeof buffer, 0, sender, &length);
        std::string text = answer(std::string(buffer, std::size_t(std::max<ssize_t>(count, 0))));
        if (!text.empty()) sendto(socket, text.data(), text.size(), 0, sender, length);
    }));
}

// ---- mail ----
struct MailServer::Keys {
    SSL_CTX* context = SSL_CTX_new(TLS_server_method());
    explicit Keys(const std::string& certificateFile) {
        EVP_PKEY* key = EVP_EC_gen("P-256");
        X509* certificate = X509_new();
        X509_set_version(certificate, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
        X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
        X509_set_issuer_name(certificate, name);
        X509_EXTENSION* place = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
        X509_add_ext(certificate, place, -1);
        X509_EXTENSION_free(place);
        X509_sign(certificate, key, EVP_sha256());
        SSL_CTX_use_certificate(context, certificate);
        SSL_CTX_use_PrivateKey(context, key);
        std::FILE* file = std::fopen(certificateFile.c_str(), "w");
        PEM_write_X509(file, certificate);
        std::fclose(file);
        X509_free(certificate);
        EVP_PKEY_free(key);
    }
    ~Keys() { SSL_CTX_free(context); }
};
MailServer::MailServer(const std::string& certificateFile, Fault fault)
    : Loopback(SOCK_STREAM, [this](int socket) { Serve(socket); }), keys(std::make_unique<Keys>(certificateFile)),
      fault(fault) {}
MailServer::~MailServer() = default;

void MailServer::Serve(int socket) {
    SSL* secure = nullptr;
    std::string received;
    auto say = [&](const std::string& text) {
        std::string line = text + "\r\n";
        if (secure)
            SSL_write(secure, line.data(), int(line.size()));
        else
            send(socket, line.data(), line.size(), MSG_NOSIGNAL);
    };
    auto hear = [&](const std::string& end) {
        std::size_t found;
        while ((found = received.find(end)) == std::string::npos) {
            char buffer[4096];
            ssize_t count = secure ? SSL_read(secure, buffer, sizeof buffer) : recv(socket, buffer, sizeof buffer, 0);
            if (count <= 0) return std::string();
            received.append(buffer, std::size_t(count));
        }
        std::string text = received.substr(0, found);
        received.erase(0, found + end.size());
        return text;
    };
    if (fault != Hangs) say("220 test");
    for (std::string line; !(line = hear("\r\n")).empty();) {
        talk.push_back((secure ? "secure " : "plain ") + line);
        if (line.starts_with("EHLO"))
            say(secure ? "250-test\r\n250 AUTH PLAIN" : "250-test\r\n250 STARTTLS");
        else if (line == "STARTTLS") {
            say("220 go on");
            secure = SSL_new(keys->context);
            SSL_set_fd(secure, socket);
            if (SSL_accept(secure) <= 0) break;
        } else if (line.starts_with("AUTH")) {
            say("334 ");
            talk.push_back((secure ? "secure " : "plain ") + hear("\r\n"));
            say(fault == Refuses ? "535 no" : "235 welcome");
        } else if (line == "DATA") {
            say("354 go on");
            if (fault == CutsOff) break;
            letters.push_back(hear("\r\n.\r\n"));
            say("250 taken");
        } else
            say("250 yes");
        if (line == "QUIT") break;
    }
    if (secure) SSL_free(secure);
}
