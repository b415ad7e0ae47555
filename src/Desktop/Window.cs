using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Pawnhollow.Engine;
using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>The window of the game: its size, its picture, and what the system tells it.</summary>
internal sealed unsafe class Window : IDisposable
{
    private const int SmallestWidth = 480;
    private const int SmallestHeight = 360;

    /// <summary>Under this name the next start finds whether the window filled the screen.</summary>
    private const string FullScreenKey = "FullScreen";

    private readonly SDL_Window* window;
    private readonly WindowSurface surface;
    private readonly GCHandle self;
    private Game? game;
    private InputReader? input;
    private bool hasFocus = true;
    private bool isPaused;
    private bool isFull;
    private bool isAwake;
    private bool? isUpright;

    public Window(string title, RendererOption painter)
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_APP_NAME, "Pawnhollow"u8);
        if (!SDL3.SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new SdlException("There is no screen to open a window on");
        surface = WindowSurface.Open(title, WindowSize.Choose(), painter);
        window = surface.Window;
        WindowSize.Fit(window);
        SDL3.SDL_SetWindowMinimumSize(window, SmallestWidth, SmallestHeight);
        self = GCHandle.Alloc(this);
        SDL3.SDL_AddEventWatch(&Watch, GCHandle.ToIntPtr(self));
    }

    /// <summary>Plays a frame while the user drags an edge of the window: some systems tell of nothing else until it is let go.</summary>
    public Action? Redraw { get; set; }

    /// <summary>Whether the user has closed it.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>False while it is minimised or wholly covered.</summary>
    public bool IsSeen => surface.IsSeen;

    /// <summary>How long its screen shows one picture, in seconds.</summary>
    public double FrameTime
    {
        get
        {
            var mode = SDL3.SDL_GetCurrentDisplayMode(SDL3.SDL_GetDisplayForWindow(window));
            return 1 / Math.Clamp(mode is null || mode->refresh_rate <= 0 ? 60.0 : mode->refresh_rate, 30, 120);
        }
    }

    /// <summary>Fills it with one colour, at once.</summary>
    public void Fill(SKColor colour)
    {
        if (surface.Begin() is not { } canvas) return;
        canvas.Clear(colour);
        surface.End();
    }

    /// <summary>From now on the game is seen in it and hears of all that happens here.</summary>
    public void Show(Game shown)
    {
        game = shown;
        input = new InputReader(window, game.Input);
        game.Input.Clipboard = new SystemClipboard();
        game.Browser.Opener = SystemBrowser.Open;
        game.DeepLinks.Called += ComeForward;
        game.Display.Surface = surface;
        game.Scenes.SceneLoaded += ShowIcon;
        game.Display.FullScreen = game.Preferences.Get(FullScreenKey) == "1";
        Measure();
    }

    /// <summary>Waits so many seconds at most, and no longer when the user does something.</summary>
    public static void Wait(double seconds)
    {
        if (seconds > 0) SDL3.SDL_WaitEventTimeout(null, (int)(seconds * 1000));
    }

    /// <summary>Tells the game what has happened since the last call, and follows its wishes.</summary>
    public void Listen()
    {
        SDL_Event happened;
        while (SDL3.SDL_PollEvent(&happened))
        {
            switch ((SDL_EventType)happened.type)
            {
                case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    Close();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    TellFocus((SDL_EventType)happened.type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                    TellPause((SDL_EventType)happened.type == SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED or SDL_EventType.SDL_EVENT_WINDOW_SHOWN or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED:
                    surface.Invalidate();
                    break;
                case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                    game?.WarnOfLowMemory();
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when AsksForFullScreen(happened.key):
                    if (!happened.key.repeat) ToggleFullScreen();
                    break;
                default:
                    input?.Read(happened);
                    break;
            }
        }
        if (IsClosed || game is null) return;
        Measure();
        input!.Prepare();
        if (isUpright != game.Display.WantsPortrait)
        {
            isUpright = game.Display.WantsPortrait;
            if (isUpright is { } upright) Turn(upright);
        }
        if (isAwake != game.Display.KeepScreenOn)
        {
            isAwake = game.Display.KeepScreenOn;
            if (isAwake) SDL3.SDL_DisableScreenSaver();
            else SDL3.SDL_EnableScreenSaver();
        }
        if (isFull == game.Display.FullScreen) return;
        isFull = game.Display.FullScreen;
        SDL3.SDL_SetWindowFullscreen(window, isFull);
    }

    /// <summary>F11 and Alt+Enter, as in other windows.</summary>
    private static bool AsksForFullScreen(SDL_KeyboardEvent pressed) => pressed.scancode == SDL_Scancode.SDL_SCANCODE_F11
        || (pressed.scancode == SDL_Scancode.SDL_SCANCODE_RETURN && (pressed.mod & SDL_Keymod.SDL_KMOD_ALT) != 0);

    private void ToggleFullScreen()
    {
        if (game is null) return;
        game.Display.FullScreen = !game.Display.FullScreen;
        game.Preferences.Set(FullScreenKey, game.Display.FullScreen ? "1" : "0");
    }

    /// <summary>Tells a grown-up something, in a box before the window.</summary>
    public void Tell(string title, string message) => StartupMessage.Open(SDL_MessageBoxFlags.SDL_MESSAGEBOX_WARNING, title, message, window);

    /// <summary>Gone from the screen at once; what the game still has to put away goes on without it.</summary>
    public void Close()
    {
        IsClosed = true;
        SDL3.SDL_HideWindow(window);
    }

    public void Dispose()
    {
        SDL3.SDL_RemoveEventWatch(&Watch, GCHandle.ToIntPtr(self));
        self.Free();
        surface.Dispose();
        SDL3.SDL_DestroyWindow(window);
        SDL3.SDL_Quit();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Watch(nint self, SDL_Event* happened)
    {
        // The number says that the window is being dragged just now.
        if ((SDL_EventType)happened->type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && happened->window.data1 == 1
            && GCHandle.FromIntPtr(self).Target is Window { game: not null } window)
        {
            window.Measure();
            window.Redraw?.Invoke();
        }
        return true;
    }

    private void ComeForward()
    {
        if (!IsSeen) SDL3.SDL_RestoreWindow(window);
        SDL3.SDL_RaiseWindow(window);
    }

    /// <summary>Painted when the first scene is there, so that the start does not wait for it.</summary>
    private void ShowIcon(Scene scene)
    {
        game!.Scenes.SceneLoaded -= ShowIcon;
        if (game.Content.Find<Picture>("interface/icon") is { } icon) WindowIcon.Show(window, icon);
    }

    /// <summary>A window has the focus when it opens, so that only a change is news.</summary>
    private void TellFocus(bool has)
    {
        if (hasFocus == has) return;
        hasFocus = has;
        game?.SetFocused(has);
    }

    /// <summary>Restored is also who was never minimised, but maximised.</summary>
    private void TellPause(bool value)
    {
        if (isPaused == value) return;
        isPaused = value;
        game?.SetSuspended(value);
    }

    /// <summary>Makes it upright or wide, as large as before unless the screen is too small for that.</summary>
    private void Turn(bool upright)
    {
        int width, height;
        SDL_Rect room;
        SDL3.SDL_GetWindowSize(window, &width, &height);
        if (upright == height > width || !SDL3.SDL_GetDisplayUsableBounds(SDL3.SDL_GetDisplayForWindow(window), &room)) return;
        var size = Math.Min(1, Math.Min((float)room.w / height, (float)room.h / width));
        SDL3.SDL_SetWindowSize(window, (int)(height * size), (int)(width * size));
    }

    /// <summary>Tells the game how large the window is now.</summary>
    private void Measure()
    {
        var size = surface.Size;
        // The system speaks of the safe area in its own units, which are larger than pixels on some screens.
        var density = SDL3.SDL_GetWindowPixelDensity(window);
        SDL_Rect safe;
        SKRectI? area = SDL3.SDL_GetWindowSafeArea(window, &safe) && safe.w > 0
            ? SKRectI.Create((int)(safe.x * density), (int)(safe.y * density), (int)(safe.w * density), (int)(safe.h * density))
            : null;
        game!.Display.Resize(size.Width, size.Height, SDL3.SDL_GetWindowDisplayScale(window), area);
    }
}
