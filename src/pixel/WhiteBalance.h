#pragma once

struct IplImage;

/// The daylight model of white balance, its inverse, and the scales of the sliders that stand for it.
namespace pixel {

/// The light under which white balance changes nothing.
inline constexpr double kNeutralKelvin = 6504;
inline constexpr double kNeutralTint = 1.001;

// Both sliders start at 0 and are neutral in the middle.
inline constexpr int kTempSliderNeutral = 4500;
inline constexpr int kTempSliderMax = 9000;
inline constexpr int kTintSliderNeutral = 550;
inline constexpr int kTintSliderMax = 1100;

/// 3000 K to 12000 K and tint 0.5 to 1.6 over the sliders' ranges. None of the four clamps or rounds.
double sliderToKelvin(double slider);
double sliderToTint(double slider);
double kelvinToSlider(double kelvin);
double tintToSlider(double tint);

/// The levels of red, green and blue in daylight of 1200 K to 12000 K, with green divided by the tint (0.02 to 5)
/// and the largest level 1.
void temp2mul(double kelvin, double tint, double& red, double& green, double& blue);

/// The light that has these levels, at any scale.
void mul2temp(double red, double green, double blue, double& kelvin, double& tint);

/// A balance value says how far a channel lies below the mean, 100 being half the mean. This gives the balance
/// values of a light; those passed in set the mean, and are all 0 for the red, green and blue sliders.
void ptTempToBalancesss(int* red, int* green, int* blue, double kelvin, double tint);

/// The light that has these balance values.
void ptBalanceToTem(int red, int green, int blue, double* kelvin, double* tint);

/// The light under which grey looks like this colour.
void ptColorToTemps(int red, int green, int blue, double* kelvin, double* tint);

/// The same for the mean colour within `radius` of a pixel of an 8-bit BGR picture; neutral when no pixel is there.
void ptPickTempsss(const IplImage* picture, int x, int y, int radius, double* kelvin, double* tint);

// The effect library's names for the model.
inline constexpr auto& temp_mulss = temp2mul;
inline constexpr auto& mul_tempss = mul2temp;

} // namespace pixel
