using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>The game's window. Handles its size, drawing surface and system events.</summary>
internal sealed unsafe class Window : IDisposable
{
    private const int SmallestWidth = 480;
    private const int SmallestHeight = 360;

    /// <summary>Preference that stores whether the window was in full screen.</summary>
    private const string FullScreenKey = "FullScreen";

    private readonly SDL_Window* window;
    private readonly WindowSurface surface;
    private readonly GCHandle self;
    private Game? game;
    private InputReader? input;
    private bool isMinimised;
    private bool isFullScreen;
    private bool keepsScreenOn;
    private bool? isPortrait;

    public Window(string title, RendererOption painter)
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        // A pen acts as a mouse. By default it also acts as a finger, so that each tap would count twice.
        SDL3.SDL_SetHint(SDL3.SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_APP_NAME, "Pawnhollow"u8);
        if (!SDL3.SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new SdlException("There is no screen to open a window on");
        surface = WindowSurface.Open(title, WindowSize.Choose(), painter);
        window = surface.Window;
        WindowSize.Fit(window);
        SDL3.SDL_SetWindowMinimumSize(window, SmallestWidth, SmallestHeight);
        self = GCHandle.Alloc(this);
        SDL3.SDL_AddEventWatch(&Watch, GCHandle.ToIntPtr(self));
        SessionEnd.Watch(window, () => SessionEnding?.Invoke());
    }

    /// <summary>
    /// Draws a frame while the user resizes the window: some systems block the event loop until the mouse button is released.
    /// </summary>
    public Action? Redraw { get; set; }

    /// <summary>Saves the game before Windows shuts down. On other systems the program gets a signal instead.</summary>
    public Action? SessionEnding { get; set; }

    public bool IsClosed { get; private set; }

    /// <summary>Whether the window has the keyboard focus. A new window does.</summary>
    public bool HasFocus { get; private set; } = true;

    /// <summary>False while the window is minimised, hidden or completely covered.</summary>
    public bool IsVisible => surface.IsVisible;

    /// <summary>Duration of a frame at the refresh rate of the screen, in seconds. Limited to 30 to 120 frames a second.</summary>
    public double FrameTime
    {
        get
        {
            var mode = SDL3.SDL_GetCurrentDisplayMode(SDL3.SDL_GetDisplayForWindow(window));
            return 1 / Math.Clamp(mode is null || mode->refresh_rate <= 0 ? 60.0 : mode->refresh_rate, 30, 120);
        }
    }

    /// <summary>Fills the window with a colour at once.</summary>
    public void Fill(SKColor colour)
    {
        if (surface.Begin() is not { } canvas) return;
        canvas.Clear(colour);
        surface.End();
    }

    /// <summary>Shows a game in this window and connects it to input, clipboard and browser.</summary>
    public void Show(Game shown)
    {
        game = shown;
        input = new InputReader(window, game.Input);
        game.Input.Clipboard = new SystemClipboard();
        game.Browser.Opener = SystemBrowser.Open;
        game.DeepLinks.Called += BringToFront;
        game.Display.Surface = surface;
        game.Scenes.SceneLoaded += ShowIcon;
        game.Display.FullScreen = game.Preferences.Get(FullScreenKey) == "1";
        UpdateSize();
    }

    /// <summary>Waits until the time is over or an event arrives.</summary>
    public static void Wait(double seconds)
    {
        if (seconds > 0) SDL3.SDL_WaitEventTimeout(null, (int)(seconds * 1000));
    }

    /// <summary>Passes new events to the game, then applies its window settings: orientation, screen saver and full screen.</summary>
    public void ProcessEvents()
    {
        SDL_Event sdlEvent;
        while (SDL3.SDL_PollEvent(&sdlEvent) && !IsClosed)
        {
            switch ((SDL_EventType)sdlEvent.type)
            {
                case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    Close();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    SetFocus((SDL_EventType)sdlEvent.type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                    SetMinimised((SDL_EventType)sdlEvent.type == SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED or SDL_EventType.SDL_EVENT_WINDOW_SHOWN or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED:
                    surface.Invalidate();
                    break;
                case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                    game?.WarnOfLowMemory();
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when IsFullScreenShortcut(sdlEvent.key):
                    if (!sdlEvent.key.repeat) game?.Display.FullScreen ^= true;
                    break;
                default:
                    input?.Read(sdlEvent);
                    break;
            }
        }
        if (IsClosed || game is null) return;
        UpdateSize();
        input!.Prepare();
        if (isPortrait != game.Display.WantsPortrait)
        {
            isPortrait = game.Display.WantsPortrait;
            if (isPortrait is { } portrait) SetPortrait(portrait);
        }
        if (keepsScreenOn != game.Display.KeepScreenOn)
        {
            keepsScreenOn = game.Display.KeepScreenOn;
            if (keepsScreenOn) SDL3.SDL_DisableScreenSaver();
            else SDL3.SDL_EnableScreenSaver();
        }
        if (isFullScreen == game.Display.FullScreen) return;
        isFullScreen = game.Display.FullScreen;
        game.Preferences.Set(FullScreenKey, isFullScreen ? "1" : "0");
        SDL3.SDL_SetWindowFullscreen(window, isFullScreen);
    }

    /// <summary>F11 and Alt+Enter, as in other programs.</summary>
    private static bool IsFullScreenShortcut(SDL_KeyboardEvent pressed) => pressed.scancode == SDL_Scancode.SDL_SCANCODE_F11
        || (pressed.scancode == SDL_Scancode.SDL_SCANCODE_RETURN && (pressed.mod & SDL_Keymod.SDL_KMOD_ALT) != 0);

    /// <summary>Shows a warning to an adult, in a message box in front of the window.</summary>
    public void ShowWarning(string title, string message) => StartupMessage.Open(SDL_MessageBoxFlags.SDL_MESSAGEBOX_WARNING, title, message, window);

    /// <summary>Hides the window at once. The game can still save its data afterwards.</summary>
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
    private static SDLBool Watch(nint self, SDL_Event* sdlEvent)
    {
        // SDL sets data1 to 1 while the user resizes the window.
        if ((SDL_EventType)sdlEvent->type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && sdlEvent->window.data1 == 1
            && GCHandle.FromIntPtr(self).Target is Window { game: not null } window)
        {
            window.UpdateSize();
            window.Redraw?.Invoke();
        }
        return true;
    }

    private void BringToFront()
    {
        if (!IsVisible) SDL3.SDL_RestoreWindow(window);
        SDL3.SDL_RaiseWindow(window);
    }

    /// <summary>Sets the icon after the first scene is loaded, so that drawing it does not delay the start.</summary>
    private void ShowIcon(Scene scene)
    {
        game!.Scenes.SceneLoaded -= ShowIcon;
        if (game.Content.Find<Picture>("interface/icon") is { } icon) WindowIcon.Show(window, icon);
    }

    private void SetFocus(bool has)
    {
        if (HasFocus == has) return;
        HasFocus = has;
        game?.SetFocused(has);
    }

    /// <summary>SDL also sends RESTORED when a maximised window returns to its normal size; only a change of state counts.</summary>
    private void SetMinimised(bool value)
    {
        if (isMinimised == value) return;
        isMinimised = value;
        game?.SetSuspended(value);
    }

    /// <summary>
    /// Switches the window between portrait and landscape. Swaps width and height, and shrinks the window if the screen is too small.
    /// </summary>
    private void SetPortrait(bool portrait)
    {
        int width, height;
        SDL_Rect screen;
        SDL3.SDL_GetWindowSize(window, &width, &height);
        if (portrait == height > width || !SDL3.SDL_GetDisplayUsableBounds(SDL3.SDL_GetDisplayForWindow(window), &screen)) return;
        var size = Math.Min(1, Math.Min((float)screen.w / height, (float)screen.h / width));
        SDL3.SDL_SetWindowSize(window, (int)(height * size), (int)(width * size));
    }

    /// <summary>Updates the game's display size, scale and safe area.</summary>
    private void UpdateSize()
    {
        var size = surface.Size;
        // The safe area is in window units, which are larger than pixels on some high-DPI screens.
        var density = SDL3.SDL_GetWindowPixelDensity(window);
        SDL_Rect safe;
        SKRectI? area = SDL3.SDL_GetWindowSafeArea(window, &safe) && safe.w > 0
            ? SKRectI.Create((int)(safe.x * density), (int)(safe.y * density), (int)(safe.w * density), (int)(safe.h * density))
            : null;
        game!.Display.Resize(size.Width, size.Height, SDL3.SDL_GetWindowDisplayScale(window), area);
    }
}
