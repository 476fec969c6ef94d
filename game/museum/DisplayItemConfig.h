#pragma once
#include "app/KzMono.h"
#include "game/digging/SiteTypes.h"
#include "game/museum/DisplayItem.h"

namespace Engine {
struct Sprite;
}
namespace Tovan::Kz {
// A size in tiles, written as [x, y, z].
using PieceSize = Tile;

// What designers say of one exhibit. Its first model defines the pieces.
class DisplayItemConfig : public Engine::Asset {
public:
    DisplayItem Type() const { return type; }
    const string& DisplayName() const { return displayName; }
    const string& CollectionName() const { return collectionName; }
    Region GalleryBelong() const { return galleryBelong; }
    bool IsMainFossil() const { return isMainFossil; }
    Ref<Engine::Sprite> Image() const { return image; }
    Ref<Engine::Sprite> CollectionImage() const { return collectionImage; }
    Ref<Engine::Sprite> ProgressImage() const { return progressImage; }
    int64_t OpenSlotCost() const { return openSlotCost; } // 0: free
    int64_t CompleteReward() const { return completeReward; }
    int PieceDisplayValue() const { return pieceDisplayValue; }
    int CompleteDisplayValue() const { return completeDisplayValue; }
    int64_t PiecePrice() const { return piecePrice; }
    const vector<Ref<Engine::SceneObject>>& Models() const { return models; } // one for each pose
    const vector<string>& Pieces() const { return pieces; }                   // parts of the first model
    DisplayItemCategory Category() const { return category; }
    const string& Info() const { return info; }
    const string& Time() const { return time; }
    const string& Height() const { return height; }
    const string& Age() const { return age; }
    const string& Clade() const { return clade; }

    int PieceCount() const { return int(pieces.size()); }
    PieceSize GetPieceSize(int index) const;
    bool StaysInPieces() const { return staysInPieces; } // one sees it from all sides: it is never drawn as one
    float FocusWidth() const { return focusWidth; }      // how much more the camera shows when it looks at it
    float PoseWidth() const { return poseWidth; }        // and while its pose is changed
    vector<string> GetListTourDesc() const;              // what a guide says
    static void Describe(Engine::TypeBuilder<DisplayItemConfig>& type);

private:
    DisplayItem type = DisplayItem::NONE;
    string displayName, collectionName, otherName;
    Region galleryBelong = Region::None;
    bool isMainFossil = false;
    Ref<Engine::Sprite> image, collectionImage, progressImage;
    int64_t openSlotCost = 0, completeReward = 0;
    int pieceDisplayValue = 0, completeDisplayValue = 0;
    vector<Ref<Engine::SceneObject>> models;
    vector<string> pieces;
    vector<PieceSize> piecesSize;
    int64_t piecePrice = 0;
    DisplayItemCategory category = DisplayItemCategory::OTHER;
    string info, time, height;
    bool height2length = false; // the height is a length
    string weight, age, clade;
    bool staysInPieces = false;
    float focusWidth = 1, poseWidth = 1;
    vector<string> tourDescs;
};
} // namespace Tovan::Kz
