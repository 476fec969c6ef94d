#include "game/museum/DisplayItemConfig.h"

#include "engine/drawing/Pictures.h"
#include "engine/types/Format.h"
#include "foundation/Logger.h"
#include "foundation/RandomPicks.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
PieceSize DisplayItemConfig::GetPieceSize(int index) const {
    if (index >= PieceCount()) Logger::Error<DisplayItemConfig>(this, "GetPieceSize");
    return piecesSize.at(std::size_t(index));
}

// ---- what a guide says ----
static string AnyOf(std::initializer_list<string> forms) {
    return GetRandom(forms);
}
vector<string> DisplayItemConfig::GetListTourDesc() const {
    using Engine::Format;
    vector<string> sentences = tourDescs;
    sentences.push_back(AnyOf({
        Format("{0} existed during the {1}, around {2} ago", displayName, age, time),
        Format("Around {2} in the {1}, {0} inhabited the Earth", displayName, age, time),
        Format("{0} lived in the {1}, dating back {2}", displayName, age, time),
        Format("During the {1}, {0} thrived around {2} ago", displayName, age, time),
        Format("Around {2} ago, in the {1}, {0} roamed the ancient lands", displayName, age, time),
    }));
    string size = height2length ? "length" : "height";
    bool swims = category == DisplayItemCategory::MARINE;
    sentences.push_back(AnyOf({
        Format("The {1} of {0} ranges approximately from {2}", displayName, size, height),
        Format("{0} typically reached a {1} of around {2}", displayName, size, height),
        Format("The {1} of {0} varied between {2}", displayName, size, height),
        Format(swims ? "The {1} of {0} was estimated to be {2}" : "{0} stood at an average {1} of {2}", displayName,
               size, height),
        Format("The average {1} of {0} was estimated to be {2}", displayName, size, height),
    }));
    if (weight.empty()) return sentences;
    sentences.push_back(AnyOf({
        Format("{0} boasted a weight ranging from {1}", displayName, weight),
        Format("{0} carried a weight of about {1}", displayName, weight),
        Format("The weight of {0} averaged between {1}", displayName, weight),
        Format("{0} measured approximately {1}", displayName, weight),
        Format("A weight of {1} was typical for {0}", displayName, weight),
    }));
    return sentences;
}
void DisplayItemConfig::Describe(TypeBuilder<DisplayItemConfig>& type) {
    using Config = DisplayItemConfig;
    type.Base<Asset>()
        .Field("type", &Config::type)
        .Field("displayName", &Config::displayName)
        .Field("collectionName", &Config::collectionName)
        .Field("otherName", &Config::otherName)
        .Field("galleryBelong", &Config::galleryBelong)
        .Field("isMainFossil", &Config::isMainFossil)
        .Field("image", &Config::image)
        .Field("collectionImage", &Config::collectionImage)
        .Field("progressImage", &Config::progressImage)
        .Field("openSlotCost", &Config::openSlotCost)
        .Field("completeReward", &Config::completeReward)
        .Field("pieceDisplayValue", &Config::pieceDisplayValue)
        .Field("completeDisplayValue", &Config::completeDisplayValue)
        .Field("models", &Config::models)
        .Field("pieces", &Config::pieces)
        .Field("piecesSize", &Config::piecesSize)
        .Field("piecePrice", &Config::piecePrice)
        .Field("category", &Config::category)
        .Field("info", &Config::info)
        .Field("time", &Config::time)
        .Field("height", &Config::height)
        .Field("height2length", &Config::height2length)
        .Field("weight", &Config::weight)
        .Field("age", &Config::age)
        .Field("clade", &Config::clade)
        .Field("staysInPieces", &Config::staysInPieces)
        .Field("focusWidth", &Config::focusWidth)
        .Field("poseWidth", &Config::poseWidth)
        .Field("tourDescs", &Config::tourDescs);
}
REGISTER_TYPE(DisplayItemConfig);
} // namespace Tovan::Kz
