/*
 * Feeds arbitrary bytes to the readers of collage templates, property lists and the version file.
 * Each target pairs a function that runs one input with one that supplies well-formed seeds.
 * Malformed input may be refused; a crash or a failed assertion is what counts as a finding.
 */
#include "Target.h"
#include "net/VersionFile.h"
#include "platform/Assert.h"
#include "platform/PropertyList.h"
#include "ui/pages/collage/CollageLayout.h"
#include "ui/pages/collage/TemplateFiles.h"

#include <QBuffer>

namespace {

void readCollageTemplate(const QByteArray& input)
{
    // Written where the reader looks for the template of that name.
    fuzz::write("Resources/template1/data.xml", input);
    CCollageLayout layout;
    if (!layout.setTemplate(collage::readXML("template1")))
        return;

    QImage photo(9, 6, QImage::Format_RGB32);
    photo.fill(Qt::gray);
    // Brings the longer side to 600: the seed's 90 x 60 is shown as 600 x 400.
    const double scale = 600.0 / std::max(layout.size().width(), layout.size().height());
    // Element 0 gets no photo, so the cells start at 1.
    for (int cell = 1; cell < layout.elements().size(); ++cell) {
        layout.place(cell, photo);
        // Whatever sizes and angles the template claims, the crop may not reach outside the 9 x 6
        // photo.
        SOLVANE_ASSERT(photo.rect().contains(layout.elements()[cell].m_cropRect));
        (void)layout.cellAt(layout.shownRect(cell, scale).center(), scale);
    }
}

QByteArrayList collageSeeds()
{
    return {"<Splice><BackgroundGraphic><ImageName>b.png</ImageName><W>90</W><H>60</H></BackgroundGraphic>"
            "<GraphicsList><GraphicsItem><ImageName>c.png</ImageName><ImageID>1</ImageID><Drop>1</Drop>"
            "<Rotation>5</Rotation><X>2</X><Y>3.5</Y><W>40</W><H>30</H></GraphicsItem></GraphicsList></Splice>"};
}

bool readsAsPropertyList(QByteArray bytes, QVariantMap& values)
{
    // The buffer reads from the array it points to, here the function's own copy, which lives
    // until the return.
    QBuffer file(&bytes);
    return file.open(QIODevice::ReadOnly) && platform::readPropertyList(file, values);
}

/// Settings that were read are written back, and must not be lost by that.
void readSettings(const QByteArray& input)
{
    QVariantMap values;
    if (!readsAsPropertyList(input, values))
        return;
    QBuffer file;
    SOLVANE_ASSERT(file.open(QIODevice::WriteOnly) && platform::writePropertyList(file, values));
    // Checks that the written list can be read, not that its values are equal.
    SOLVANE_ASSERT(readsAsPropertyList(file.data(), values));
}

QByteArrayList settingsSeeds()
{
    return {"<plist><dict><key>a.b</key><true/><key>i</key><integer>-3</integer><key>r</key><real>0.5</real>"
            "<key>d</key><data>AAE=</data></dict></plist>",
            "<plist><dict><key>g</key><string>@Rect(1 -2 30 40)</string>"
            "<key>l</key><array><string>@@a</string><string>&#13;</string></array></dict></plist>"};
}

void readVersionFile(const QByteArray& input)
{
    fuzz::write("config/version.cfg", input);
    net::get_current_version();
    net::get_setting("UpdateKey");
}

QByteArrayList versionFileSeeds()
{
    // Sections around the wanted one, both kinds of line ending, and a value that itself contains
    // an equals sign.
    return {"[Other]\nVersion=9\n[Main]\r\nVersion=1.2.30\r\nUpdateKey=a=\n[Next]\n"};
}

const fuzz::CRegistration kCollages("collage", {readCollageTemplate, collageSeeds});
const fuzz::CRegistration kSettings("property-list", {readSettings, settingsSeeds});
const fuzz::CRegistration kVersionFiles("version-file", {readVersionFile, versionFileSeeds});

} // namespace
