// Renders the thumbnails of the effect, frame and vignette lists, with the effects themselves, into
// <stage>/Resources/thumbnails.rcc.

#include "ResourcePack.h"
#include "Scene.h"
#include "effects/Catalogue.h"
#include "effects/looks/Vignettes.h"
#include "ui/pages/effects/EffectCatalogue.h"
#include "ui/pages/quick/QuickEffects.h"

#include <QCoreApplication>
#include <QImage>
#include <opencv2/imgproc.hpp>

using namespace artwork;

namespace {

constexpr int kThumbnailSide = 70;
// A whole multiple, so that add() averages 4 by 4 pixels for a thumbnail and 2 by 2 for its twin.
constexpr int kSceneSide = 4 * kThumbnailSide;

/// The darkening of one entry of the vignette list. Distances are in half sides.
struct SVignette
{
    /// At the corners, of 1.
    double depth;
    /// Where it begins.
    double radius = 0.6;
    /// 2 is a circle; more is squarer.
    double squareness = 2;
    // Counted from the middle of the picture; negative moves the centre to the left.
    double centreX = 0;
    /// How far the edge waves.
    double fringe = 0;
    // Darkens the inside of the radius instead of the outside.
    bool inverted = false;
};

/// From id 1 on.
constexpr std::array<SVignette, catalogue::kVignetIds.size() - 1> kVignettes{{
    {.depth = 0.9, .radius = 0.9},
    {.depth = 0.9, .radius = 0.75, .squareness = 3},
    {.depth = 0.9, .radius = 0.7, .squareness = 5},
    {.depth = 0.9, .radius = 0.65, .squareness = 12},
    {.depth = 1, .radius = 0.35},
    {.depth = 0.8},
    {.depth = 0.55},
    {.depth = 0.3},
    {.depth = 0.9, .centreX = -0.6},
    {.depth = 0.9, .fringe = 0.08},
    {.depth = 0.6, .radius = 0.3, .inverted = true},
}};

cv::Mat maskOf(const SVignette& vignette)
{
    constexpr double kRamp = 0.6;
    // Has to be whole: atan2 jumps between pi and -pi on the left, and only then does the wave
    // meet itself there.
    constexpr int kFringeWaves = 22;
    cv::Mat3b mask(kSceneSide, kSceneSide);
    mask.forEach([&](cv::Vec3b& pixel, const int* place) {
        const double x = 2.0 * place[1] / kSceneSide - 1 - vignette.centreX;
        const double y = 2.0 * place[0] / kSceneSide - 1;
        const double power = vignette.squareness;
        // With power 2 this is the usual distance. Higher powers pull the corners in, from 1.41 to
        // 1.06 at power 12, so that the clear area fills out towards a square.
        const double distance = std::pow(std::pow(std::abs(x), power) + std::pow(std::abs(y), power), 1 / power) +
                                vignette.fringe * std::sin(kFringeWaves * std::atan2(y, x));
        const double outside = std::clamp((distance - vignette.radius) / kRamp, 0.0, 1.0);
        const double shade = vignette.depth * (vignette.inverted ? 1 - outside : outside);
        pixel = cv::Vec3b::all(cv::saturate_cast<uchar>(255 * (1 - shade)));
    });
    return mask;
}

/// Copies the four corners of one square picture into those of another, a quarter of the scene each.
void copyCorners(const cv::Mat& from, cv::Mat& to)
{
    constexpr int kHalf = kSceneSide / 2;
    for (const cv::Point corner : {cv::Point(0, 0), cv::Point(1, 0), cv::Point(0, 1), cv::Point(1, 1)}) {
        const auto quarter = [&](const cv::Mat& of) {
            // The offset is 0 or the side less 140: that is 140 in a picture of the scene's size,
            // where the quarters make up the whole, and 560 in one of 700.
            return cv::Rect(corner * (of.cols - kHalf), cv::Size(kHalf, kHalf));
        };
        // The target is a view into `to`. The types have to match, or copyTo would allocate new
        // pixels for the view and leave `to` as it was.
        from(quarter(from)).copyTo(to(quarter(to)));
    }
}

class CThumbnails
{
public:
    explicit CThumbnails(const QString& textures) : m_load(effects::loaderOfFolder(textures))
    {
        QImage scene = drawScene(kSceneSide).convertToFormat(QImage::Format_BGR888);
        // This Mat only borrows the pixels of `scene`, which dies with the constructor, hence the
        // clone.
        m_scene = cv::Mat(kSceneSide, kSceneSide, CV_8UC3, scene.bits(), scene.bytesPerLine()).clone();
    }

    cv::Mat withEffect(int id) const
    {
        cv::Mat result(m_scene.size(), m_scene.type());
        effects::CEffectRenderer(m_load).render(m_scene, result, id);
        return result;
    }

    cv::Mat withVignette(int id) const
    {
        constexpr float kNoClipping = 0;
        cv::Mat result = m_scene.clone();
        // The table starts at id 1, so an id is looked up one lower, and kNone keeps the plain
        // scene.
        if (id != catalogue::kNone)
            effects::vignetting(m_scene, result, maskOf(kVignettes[id - 1]), nullptr, kNoClipping, kNoClipping, 1);
        return result;
    }

    /// A moulding would be three pixels wide on a thumbnail, so it goes around a larger picture whose middle is then
    /// left out.
    cv::Mat withFrame(int id, int effect = catalogue::kNone) const
    {
        const int side = effects::isEightPieceFrame(id) ? kSceneSide * 5 / 2 : kSceneSide;
        cv::Mat result = withEffect(effect);
        // On the larger picture only the corners get filled; the cross between them stays black
        // and is not copied back either.
        cv::Mat spread = cv::Mat::zeros(side, side, result.type());
        cv::Mat framed(spread.size(), spread.type());
        copyCorners(result, spread);
        effects::CFrameRenderer(m_load).render(spread, framed, id);
        copyCorners(framed, result);
        return result;
    }

private:
    effects::PictureLoader m_load;
    cv::Mat m_scene;
};

/// Adds the thumbnail at `position` of a list, and its "@2x" twin.
void add(CResourcePack& pack, const char* pattern, size_t position, const cv::Mat& picture)
{
    QString name = "kestrine/Images/" + QString(pattern).arg(position + 1);
    for (const int side : {kThumbnailSide, 2 * kThumbnailSide}) {
        cv::Mat small;
        cv::resize(picture, small, {side, side}, 0, 0, cv::INTER_AREA);
        // The QImage borrows the pixels of `small`. It needs the step, since rows of 70 * 3 = 210
        // bytes lack the padding to a multiple of four that it would assume.
        if (!QImage(small.data, side, side, qsizetype(small.step), QImage::Format_BGR888).save(pack.reserve(name)))
            throw CArtworkError("cannot write " + name);
        name.replace(".png", "@2x.png");
    }
}

void renderAll(const QDir& resources)
{
    const CThumbnails thumbnails(resources.path());
    CResourcePack pack;
    const auto addList = [&](const catalogue::SList& list, const auto& render) {
        // Files are numbered by position, not by id, so reordering a list changes which picture a
        // number stands for.
        for (size_t position = 0; position < list.ids.size(); ++position)
            add(pack, list.picture, position, render(list.ids[position]));
    };
    addList(catalogue::kEffects, [&](int id) { return thumbnails.withEffect(id); });
    addList(catalogue::kVignets, [&](int id) { return thumbnails.withVignette(id); });
    addList(catalogue::kFrames, [&](int id) { return thumbnails.withFrame(id); });
    // Here both parts are shown: the effect is applied first, and the frame goes around its
    // result.
    for (size_t position = 0; const SQuickEffect& entry : kQuickEffects)
        add(pack, kQuickEffectPicture, position++, thumbnails.withFrame(entry.frame, entry.effect));
    pack.write(resources.filePath("thumbnails.rcc"), SOLVANE_RCC);
}

} // namespace

int main(int argc, char** argv)
{
    const QCoreApplication application(argc, argv);
    if (argc != 2) {
        qCritical("Usage: artwork_thumbnails STAGE");
        return 2;
    }
    // cv::Exception is a std::exception as well, so a failure inside OpenCV also ends with exit
    // code 1.
    try {
        renderAll(QDir(argv[1]).absoluteFilePath("Resources"));
    } catch (const std::exception& error) {
        qCritical("%s", error.what());
        return 1;
    }
    return 0;
}
