<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>CMainWindow</name>
    <message><source>JPEG File (*.jpg);;Windows Bitmap File (*.bmp);;Portable Network Graphics File (*.png);;Tagged Image File Format (*.tif)</source><translation>JPEG 图像 (*.jpg);;Windows 位图 (*.bmp);;PNG 图像 (*.png);;TIFF 图像 (*.tif)</translation></message>
    <message><source>JPEG File (*.jpg);;Windows Bitmap File (*.bmp);;Portable Network Graphics File (*.png);;Tagged Image File Format (*.tif);;Tiff File 16-bit (*.tif);;HDR File (*.hdr)</source><translation>JPEG 图像 (*.jpg);;Windows 位图 (*.bmp);;PNG 图像 (*.png);;TIFF 图像 (*.tif);;16 位 TIFF 图像 (*.tif);;HDR 文件 (*.hdr)</translation></message>
    <message><source>%1 already exists.
Do you want to replace it?</source><translation>%1 已存在。
要替换它吗？</translation></message>
    <message><source>%1 already exists, with %2 pixels.
Do you want to replace it with a smaller picture of %3?</source><translation>%1 已存在，大小为 %2 像素。
要用 %3 像素的较小图片替换它吗？</translation></message>
    <message><source>Save File</source><translation>保存文件</translation></message>
    <message><source>File</source><translation>文件</translation></message>
    <message><source>Edit</source><translation>编辑</translation></message>
    <message><source>View</source><translation>视图</translation></message>
    <message><source>Window</source><translation>窗口</translation></message>
    <message><source>Help</source><translation>帮助</translation></message>
    <message><source>Pages</source><translation>页面</translation></message>
    <message><source>StatusBar</source><translation>状态栏</translation></message>
    <message><source>Open a Folder</source><translation>打开文件夹</translation></message>
    <message><source>Open a File</source><translation>打开文件</translation></message>
    <message><source>Export</source><translation>导出</translation></message>
    <message><source>Rotate (Clockwise)</source><translation>顺时针旋转</translation></message>
    <message><source>Rotate (Counter-Clockwise)</source><translation>逆时针旋转</translation></message>
    <message><source>Previous Image</source><translation>上一张</translation></message>
    <message><source>Next Image</source><translation>下一张</translation></message>
    <message><source>Undo</source><translation>撤销</translation></message>
    <message><source>Redo</source><translation>重做</translation></message>
    <message><source>Fit to Window Size</source><translation>适合窗口大小</translation></message>
    <message><source>Original Size</source><translation>原始大小</translation></message>
    <message><source>Minimize</source><translation>最小化</translation></message>
    <message><source>Zoom</source><translation>最大化/还原</translation></message>
    <message><source>Visit Morvale's Homepage</source><translation>访问 Morvale 主页</translation></message>
    <message><source>Settings</source><translation>设置</translation></message>
    <message><source>Open Files  Ctrl+O</source><translation>打开文件  Ctrl+O</translation></message>
    <message><source>Open a Folder  Ctrl+Shift+O</source><translation>打开文件夹  Ctrl+Shift+O</translation></message>
    <message><source>Add Images  Ctrl+Shift+N</source><translation>添加图片  Ctrl+Shift+N</translation></message>
    <message><source>Export  Ctrl+Shift+S</source><translation>导出  Ctrl+Shift+S</translation></message>
    <message><source>New HDR  Ctrl+N</source><translation>新建 HDR  Ctrl+N</translation></message>
    <message><source>Clear All  Ctrl+E</source><translation>全部清除  Ctrl+E</translation></message>
    <message><source>Share  Ctrl+P</source><translation>分享  Ctrl+P</translation></message>
    <message><source>Information</source><translation>图片信息</translation></message>
    <message><source>Help  Ctrl+Alt+?</source><translation>帮助  Ctrl+Alt+?</translation></message>
    <message><source>Show or Hide thumbnails</source><translation>显示或隐藏缩略图</translation></message>
    <message><source>Undo  Ctrl+Z</source><translation>撤销  Ctrl+Z</translation></message>
    <message><source>Redo  Shift+Ctrl+Z</source><translation>重做  Shift+Ctrl+Z</translation></message>
    <message><source>Show Full Screen  Ctrl+Shift+F</source><translation>全屏显示  Ctrl+Shift+F</translation></message>
    <message><source>Compare  Shift+C</source><translation>对比  Shift+C</translation></message>
    <message><source>Rotate (Clockwise)  Ctrl+R</source><translation>顺时针旋转  Ctrl+R</translation></message>
    <message><source>Rotate (Counter-Clockwise)  Ctrl+L</source><translation>逆时针旋转  Ctrl+L</translation></message>
    <message><source>1:1</source><translation>1:1</translation></message>
    <message><source>Zoom out  Ctrl+-</source><translation>缩小  Ctrl+-</translation></message>
    <message><source>Zoom in  Ctrl+=</source><translation>放大  Ctrl+=</translation></message>
    <message><source>Save</source><translation>保存</translation></message>
    <message><source>Save  Ctrl+S</source><translation>保存  Ctrl+S</translation></message>
    <message><source>Compare</source><translation>对比</translation></message>
    <message><source>About Solvane Pro</source><translation>关于 Solvane Pro</translation></message>
    <message><source>Add Net Image</source><translation>添加网络图片</translation></message>
    <message><source>Flickr</source><translation>Flickr</translation></message>
    <message><source>Facebook</source><translation>Facebook</translation></message>
    <message><source>Reset All</source><translation>全部重置</translation></message>
    <message><source>Apply</source><translation>应用</translation></message>
    <message><source>MaxSize</source><translation>放大</translation></message>
    <message><source>Adjust</source><translation>调整</translation></message>
    <message><source>Effects</source><translation>特效</translation></message>
    <message><source>Tilt-Shift</source><translation>移轴</translation></message>
    <message><source>Splash</source><translation>局部上色</translation></message>
    <message><source>HDR</source><translation>HDR</translation></message>
    <message><source>Develop</source><translation>RAW 显影</translation></message>
    <message><source>Collage</source><translation>拼图</translation></message>
    <message><source>Browse</source><translation>浏览</translation></message>
    <message><source>Fine Adjust</source><translation>精细调整</translation></message>
    <message><source>Images (%1)</source><translation>图片 (%1)</translation></message>
    <message><source>JPEG files (*.jpg *.jpeg *.jpe);; Windows Bitmap files (*.bmp);; Compuserv GIFs (*.gif);; Tagged Image File Format (*.tif *.tiff);; Portable Network Graphics files (*.png)</source><translation>JPEG 图像 (*.jpg *.jpeg *.jpe);; Windows 位图 (*.bmp);; GIF 图像 (*.gif);; TIFF 图像 (*.tif *.tiff);; PNG 图像 (*.png)</translation></message>
    <message><source>Canon RAWs (*.crw *.cr2);; Nikon RAWs (*.nef);; Sony RAWs (*.arw *.srf *.sr2);; Pentax RAWs (*.pef);; Olympus RAWs (*.orf);; Panasonic RAWs (*.rw2 *.raw);; Fuji RAWs (*.raf);; Digital Negative (*.dng);; Mamiya RAWs (*.mef);; Leica RAWs (*.rwl);; Kodak RAWs (*.kdc);; Hasselblad RAWs (*.fff);; Imacon RAWs (*.fff);; HDR File (*.hdr *.exr)</source><translation>佳能 RAW (*.crw *.cr2);; 尼康 RAW (*.nef);; 索尼 RAW (*.arw *.srf *.sr2);; 宾得 RAW (*.pef);; 奥林巴斯 RAW (*.orf);; 松下 RAW (*.rw2 *.raw);; 富士 RAW (*.raf);; 数字负片 (*.dng);; 玛米亚 RAW (*.mef);; 徕卡 RAW (*.rwl);; 柯达 RAW (*.kdc);; 哈苏 RAW (*.fff);; Imacon RAW (*.fff);; HDR 文件 (*.hdr *.exr)</translation></message>
    <message><source>Add Files</source><translation>添加文件</translation></message>
    <message><source>Open File</source><translation>打开文件</translation></message>
    <message><source>Open Folder</source><translation>打开文件夹</translation></message>
    <message><source>Tessaly</source><translation>Solvane</translation></message>
</context>
<context>
    <name>CZoomSlider</name>
    <message><source>Zoom</source><translation>缩放</translation></message>
</context>
<context>
    <name>CScrollArea</name>
    <message><source>Scroll left</source><translation>向左滚动</translation></message>
    <message><source>Scroll right</source><translation>向右滚动</translation></message>
</context>
<context>
    <name>QObject</name>
    <message><source>suggestion</source><translation>提示</translation></message>
    <message><source>Renderhive start failed!!</source><translation>Renderhive 启动失败！</translation></message>
</context>
<context>
    <name>ZOR::CIPClient</name>
    <message><source>Error in loading project file!</source><translation>加载工程文件时出错！</translation></message>
</context>
</TS>
