/*
 * Draws a picture into a bitmap in memory, which SDL then takes as the window's icon.
 */
using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>Sets the icon of a window, as shown in the taskbar.</summary>
internal static unsafe class WindowIcon
{
    private const int Size = 128;

    public static void Show(SDL_Window* window, Picture picture)
    {
        using var pixels = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using (var canvas = new SKCanvas(pixels)) picture.Draw(canvas, new SKRect(0, 0, Size, Size), SKColors.White);
        // The surface borrows the bitmap's memory, so the bitmap must outlive it. On little-endian
        // machines, ABGR8888 has the byte order of Rgba8888.
        var image = SDL3.SDL_CreateSurfaceFrom(Size, Size, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, pixels.GetPixels(), pixels.RowBytes);
        SDL3.SDL_SetWindowIcon(window, image);
        SDL3.SDL_DestroySurface(image);
    }
}
