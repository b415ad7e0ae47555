using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>Chooses the initial window size: never larger than the screen, and scaled up on large or high-DPI screens.</summary>
internal static unsafe class WindowSize
{
    /// <summary>The size for which the game's screens are designed.</summary>
    private static readonly SKSize DesignSize = new(1280, 720);

    /// <summary>Height of the window on large screens, as a share of the screen.</summary>
    private const float HeightShare = 0.75f;

    /// <summary>Returns the size for a new window.</summary>
    public static SKSizeI Choose()
    {
        var screen = SDL3.SDL_GetPrimaryDisplay();
        SDL_Rect room;
        if (!SDL3.SDL_GetDisplayUsableBounds(screen, &room)) return new SKSizeI((int)DesignSize.Width, (int)DesignSize.Height);
        return Choose(new SKSizeI(room.w, room.h), SDL3.SDL_GetDisplayContentScale(screen));
    }

    /// <summary>
    /// Shrinks an open window if it does not fit on the screen with its frame. The size of the frame is known only after the window is
    /// open.
    /// </summary>
    public static void Fit(SDL_Window* window)
    {
        SDL_Rect room;
        int top, left, bottom, right, width, height;
        if (!SDL3.SDL_GetDisplayUsableBounds(SDL3.SDL_GetDisplayForWindow(window), &room)
            || !SDL3.SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right)) return;
        SDL3.SDL_GetWindowSize(window, &width, &height);
        var fitting = Limit(new SKSizeI(width, height), new SKSizeI(room.w - left - right, room.h - top - bottom));
        if (fitting == new SKSizeI(width, height)) return;
        SDL3.SDL_SetWindowSize(window, fitting.Width, fitting.Height);
        SDL3.SDL_SetWindowPosition(window, room.x + (room.w + left - right - fitting.Width) / 2, room.y + (room.h + top - bottom - fitting.Height) / 2);
    }

    /// <summary>
    /// Limits a window to the room inside its frame. Leaves one line free: on Windows, a window as large as the screen keeps its title bar
    /// in full screen.
    /// </summary>
    internal static SKSizeI Limit(SKSizeI size, SKSizeI room) => new(Math.Min(size.Width, room.Width), Math.Min(size.Height, room.Height - 1));

    /// <param name="room">Usable size of the screen, without taskbars.</param>
    /// <param name="scale">Display scale of the system; 1 if its window units are already scaled.</param>
    internal static SKSizeI Choose(SKSizeI room, float scale)
    {
        var high = Math.Max(DesignSize.Height * Math.Max(scale, 1), room.Height * HeightShare);
        return new SKSizeI((int)Math.Min(high * DesignSize.Width / DesignSize.Height, room.Width), (int)Math.Min(high, room.Height));
    }
}
