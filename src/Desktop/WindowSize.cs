using Pawnhollow.Engine;
using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>How large a window opens: never larger than its screen, and on a large or fine screen as large as people see it elsewhere.</summary>
internal static unsafe class WindowSize
{
    /// <summary>The screens of the game are drawn for it.</summary>
    private static readonly SKSize Drawn = new(1280, 720);

    /// <summary>So much of a large screen it takes, from top to bottom.</summary>
    private const float Share = 0.75f;

    /// <summary>For a window that has yet to open.</summary>
    public static SKSizeI Choose()
    {
        var screen = SDL3.SDL_GetPrimaryDisplay();
        SDL_Rect room;
        if (!SDL3.SDL_GetDisplayUsableBounds(screen, &room)) return new SKSizeI((int)Drawn.Width, (int)Drawn.Height);
        return Choose(new SKSizeI(room.w, room.h), SDL3.SDL_GetDisplayContentScale(screen));
    }

    /// <summary>A window and its frame may need more room than there is: only an open window knows its frame.</summary>
    public static void Fit(SDL_Window* window)
    {
        SDL_Rect room;
        int top, left, bottom, right, width, height;
        if (!SDL3.SDL_GetDisplayUsableBounds(SDL3.SDL_GetDisplayForWindow(window), &room)
            || !SDL3.SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right)) return;
        SDL3.SDL_GetWindowSize(window, &width, &height);
        var (mostWide, mostHigh) = (room.w - left - right, room.h - top - bottom);
        if (width <= mostWide && height <= mostHigh) return;
        (width, height) = (Math.Min(width, mostWide), Math.Min(height, mostHigh));
        SDL3.SDL_SetWindowSize(window, width, height);
        SDL3.SDL_SetWindowPosition(window, room.x + left + (mostWide - width) / 2, room.y + top + (mostHigh - height) / 2);
    }

    /// <param name="room">What other things, such as a bar of the system, leave of the screen.</param>
    /// <param name="scale">By how much the system enlarges what people see; 1 where its units do that.</param>
    internal static SKSizeI Choose(SKSizeI room, float scale)
    {
        var high = Math.Max(Drawn.Height * Math.Max(scale, 1), room.Height * Share);
        return new SKSizeI((int)Math.Min(high * Drawn.Width / Drawn.Height, room.Width), (int)Math.Min(high, room.Height));
    }
}
