/*
 * Draws one square in one of three states. The path given at construction decides between the note
 * and a waiting photo, and setThumbnail moves a cell on to the dressed state. That call also
 * prepares two scaled pictures, so that painting only has to choose between them by the position
 * of the pointer. The delete button removes nothing itself: it emits changeState, and the owner of
 * the cell acts on it.
 */
#include "ui/pages/hdr/MergeHdrImageLabelWidget.h"

#include "ui/adjust/PanelWidgets.h"
#include "ui/common/PhraseLabel.h"
#include "ui/common/PictureButton.h"
#include "ui/common/PictureFormats.h"
#include "ui/common/Resources.h"
#include "ui/common/Theme.h"

#include <QFileInfo>
#include <QPainter>

namespace {

constexpr int kReducedSide = 100;
constexpr QPoint kDeleteButtonPosition(119, 6);
constexpr QPoint kSuffixBaseline(10, 21);
constexpr QRect kNoteWords(12, 60, 126, 76);

// Supplies the context under which the translations of this cell are looked up, in place of the
// class's own name.
struct MergeHdrImageLabelWidget
{
    Q_DECLARE_TR_FUNCTIONS(MergeHdrImageLabelWidget)
};

/// At least `side` long in both directions.
QPixmap covering(const QImage& image, int side, qreal density)
{
    // Scales in device pixels and then sets the ratio. With side 150 and density 2, a photo of
    // 1200 by 600 becomes 600 by 300 pixels, which paint as 300 by 150.
    const QSize size = QSize(side, side) * density;
    QPixmap result = QPixmap::fromImage(image.scaled(size, Qt::KeepAspectRatioByExpanding, Qt::SmoothTransformation));
    result.setDevicePixelRatio(density);
    return result;
}

} // namespace

CMergeHdrImageLabelWidget::CMergeHdrImageLabelWidget(QWidget* parent, const QString& path)
    : QWidget(parent), m_photo{path, {}}, m_state(path.isEmpty() ? EState::Note : EState::Waiting),
      m_pSelectButton(new CPictureButton(this, "selectPushButton", MergeHdrImageLabelWidget::tr("Remove this photo"),
                                         SButtonPictures::of("mergeHdr/deleteImage", {"Normal", "Hover", "Pressed"})))
{
    setObjectName("MergeHdrImageLabelWidget");
    if (path.isEmpty())
        resources::describe(
            this, MergeHdrImageLabelWidget::tr("Choose the photos to merge among the thumbnails below, or drop them "
                                               "here. Then press Start."));
    else
        setAccessibleName(QFileInfo(path).fileName());
    setProperty("src_path", path);
    setFixedSize(kSide, kSide);
    // Makes Qt repaint the cell when the pointer enters or leaves; paintPhoto depends on it to
    // change pictures.
    setAttribute(Qt::WA_Hover);

    m_pSelectButton->move(kDeleteButtonPosition);
    m_pSelectButton->hide();
    connect(m_pSelectButton, &QPushButton::clicked, this, &CMergeHdrImageLabelWidget::changeSelectState);

    auto* fullScreen = panel::named<QPushButton>("funtionPushButton", this);
    fullScreen->setText(MergeHdrImageLabelWidget::tr("p"));
    fullScreen->hide();
    connect(fullScreen, &QPushButton::clicked, this, &CMergeHdrImageLabelWidget::setFullScreen);
}

void CMergeHdrImageLabelWidget::setThumbnail(const QImage& thumbnail, QSize sourceSize)
{
    // Happens even without a picture, since the loader goes on asking for any cell that is still
    // waiting.
    m_state = EState::Dressed;
    m_photo.size = sourceSize;
    setProperty("src_width", sourceSize.width());
    setProperty("src_height", sourceSize.height());
    // A null image leaves both pixmaps empty, and paintPhoto then draws just the background and
    // the border.
    if (!thumbnail.isNull()) {
        m_filling = covering(thumbnail, kSide, devicePixelRatioF());
        m_reduced = covering(thumbnail, kReducedSide, devicePixelRatioF());
    }
    m_pSelectButton->show();
    update();
}

void CMergeHdrImageLabelWidget::changeSelectState()
{
    if (!m_bIsLoadingImageFinished)
        return;
    // Starts out true, so the first click on an unlocked cell emits false, which asks for its
    // removal.
    m_bSelected = !m_bSelected;
    emit changeState(m_bSelected);
}

void CMergeHdrImageLabelWidget::setFullScreen()
{
    // Flips the full screen bit alone and leaves the others, such as maximized, as they were.
    setWindowState(windowState() ^ Qt::WindowFullScreen);
}

void CMergeHdrImageLabelWidget::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    if (m_state == EState::Dressed)
        paintPhoto(painter);
    else if (isWaiting())
        painter.drawPixmap(rect(), resources::pixmap("mergeHdr/waitIcon.png"));
    else
        paintNote(painter);
}

void CMergeHdrImageLabelWidget::paintNote(QPainter& painter) const
{
    painter.drawPixmap(rect(), resources::pixmap("mergeHdr/addImageNote.png"));
    painter.setPen(theme::kDimText);
    painter.setFont(theme::font(11));
    // The words are taken from the accessible name, so the note on screen and the one given to
    // assistive tools are the same text.
    painter.drawText(kNoteWords, Qt::AlignCenter | Qt::TextWordWrap, keptInPhrases(accessibleName()));
}

void CMergeHdrImageLabelWidget::paintPhoto(QPainter& painter) const
{
    const bool hovered = underMouse();
    const QPixmap& thumbnail = hovered ? m_reduced : m_filling;
    // Centres the picture, with a negative margin where it is larger than the cell. A photo twice
    // as wide as high fills the cell as 300 by 150 and starts at x = -75, cutting both sides.
    // Under the pointer it is 200 by 100 and starts at (-25, 25), so more of its width shows
    // between black bands.
    const QSize margins = (size() - thumbnail.deviceIndependentSize().toSize()) / 2;
    painter.fillRect(rect(), hovered ? Qt::black : theme::kWell);
    painter.drawPixmap(margins.width(), margins.height(), thumbnail);
    painter.drawPixmap(rect(),
                       resources::pixmap(hovered ? "mergeHdr/imageBorderHover.png" : "mergeHdr/imageBorder.png"));
    if (hovered) {
        painter.setPen(theme::kBright);
        painter.setFont(theme::font(10, QFont::Bold));
        painter.drawText(kSuffixBaseline, formats::suffixOf(m_photo.path));
    }
}
