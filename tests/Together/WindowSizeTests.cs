using Pawnhollow.Desktop;
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class WindowSizeTests
{
    /// <summary>On Windows, a window as large as the screen would keep its title bar in full screen.</summary>
    [Theory]
    [InlineData(1024, 600, 1)]
    [InlineData(1366, 768, 1.5)]
    [InlineData(1920, 1080, 2)]
    [InlineData(3840, 2160, 2)]
    public void Window_with_frame_is_smaller_than_screen(int width, int height, float scale)
    {
        var frame = new SKSizeI(16, 39);
        var size = WindowSize.Limit(WindowSize.Choose(new SKSizeI(width, height), scale), new SKSizeI(width, height) - frame);
        Assert.InRange(size.Width + frame.Width, 480, width);
        Assert.InRange(size.Height + frame.Height, 360, height - 1);
    }
}
