/*
 * Turns a template's data.xml and pictures into a list that starts with the canvas and goes on
 * with the cells in file order. readXML drives the rest: it parses, reports the use, then builds
 * each element through a picture cache that lives for that one call. Folder names, the count and
 * the usage codes all rest on the same naming, the template word followed by a number from 1.
 */
#include "ui/pages/collage/TemplateFiles.h"

#include "online/ActionCodes.h"
#include "online/ReportInfo.h"
#include "platform/Folders.h"

#include <QDir>
#include <QDomDocument>
#include <QHash>

namespace collage {
namespace {

constexpr QLatin1StringView kTemplateWord("template");
constexpr int kTemplatesWithUsageCode = 16;

// Position 0 is "template1", which gives the first code, and "template16" gives that code plus 15.
// A name outside these sixteen gives 0.
int usageCodeOf(const QString& name)
{
    for (int position = 0; position < kTemplatesWithUsageCode; ++position) {
        if (name == templateName(position))
            return online::kActionFirstTemplate + position;
    }
    return 0;
}

// A missing tag gives a null element with empty text, which the number conversions below turn into
// 0.
QString textOf(const QDomElement& parent, const char* tag)
{
    return parent.firstChildElement(tag).text();
}

/// The pictures of one folder. Cells of one size share a placeholder, which is read once.
class CPictures
{
public:
    explicit CPictures(const QDir& folder) : m_folder(folder) {}

    QImage named(const QString& name)
    {
        // A picture that cannot be loaded is kept as a null image, so it is not tried again for
        // the next cell.
        if (!m_read.contains(name))
            m_read.insert(name, QImage(m_folder.path() + '/' + name));
        return m_read.value(name);
    }

private:
    QDir m_folder;
    QHash<QString, QImage> m_read;
};

ZOR::spliceParam canvasOf(const QDomElement& graphic, CPictures& pictures)
{
    ZOR::spliceParam canvas;
    canvas.m_image = pictures.named(textOf(graphic, "ImageName"));
    canvas.m_texture = pictures.named("1.png");
    canvas.m_rect = QRectF(0, 0, textOf(graphic, "W").toInt(), textOf(graphic, "H").toInt());
    canvas.m_bBackground = true;
    return canvas;
}

ZOR::spliceParam cellOf(const QDomElement& item, CPictures& pictures)
{
    const auto length = [&](const char* tag) {
        // Anything else could not be turned into pixels.
        const float value = textOf(item, tag).toFloat();
        // A NaN fails this comparison too, so it becomes 0 just like 2000000 does.
        return std::abs(value) < 1e6f ? value : 0.0f;
    };
    ZOR::spliceParam cell;
    cell.m_image = pictures.named(textOf(item, "ImageName"));
    cell.m_iImageID = textOf(item, "ImageID").toInt();
    cell.m_bDrop = textOf(item, "Drop").toInt() != 0;
    cell.m_iRotation = textOf(item, "Rotation").toInt();
    cell.m_rect = QRectF(length("X"), length("Y"), length("W"), length("H"));
    return cell;
}

} // namespace

int countTemplates()
{
    // The count matches the names from templateName as long as the folders are numbered without
    // gaps and no other folder has the word in its name.
    return int(QDir(platform::resourcePath()).entryList(QDir::Dirs).filter(kTemplateWord).size());
}

QString templateName(int position)
{
    return kTemplateWord + QString::number(position + 1);
}

QList<ZOR::spliceParam> readXML(const QString& name)
{
    const QDir folder(platform::resourcePath(name));
    QFile file(folder.filePath("data.xml"));
    QDomDocument document;
    if (!file.open(QIODevice::ReadOnly) || !document.setContent(&file))
        return {};
    // Comes after the parsing, so a description that cannot be read is not counted as a use.
    online::CReportInfo().reportSpliceID(usageCodeOf(name));

    CPictures pictures(folder);
    const QDomElement root = document.firstChildElement("Splice");
    QList<ZOR::spliceParam> elements{canvasOf(root.firstChildElement("BackgroundGraphic"), pictures)};
    // Without a list or items the first element is null, the loop does not run and the canvas is
    // returned alone.
    for (QDomElement item = root.firstChildElement("GraphicsList").firstChildElement("GraphicsItem"); !item.isNull();
         item = item.nextSiblingElement("GraphicsItem")) {
        elements << cellOf(item, pictures);
        if (name.contains(kTemplateWord))
            elements.back().m_iFrame = 0;
    }
    return elements;
}

} // namespace collage
