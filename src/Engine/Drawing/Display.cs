using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Renders the game: the world through the main camera, and the interface in front of it. The window sets <see cref="Surface"/>; without
/// one, <see cref="Snapshot"/> can still render an image.
/// </summary>
public sealed class Display
{
    /// <summary>Number of frames after which the pixels of pictures that are no longer drawn are freed.</summary>
    private const int MaxFramesUnseen = 1200;

    /// <summary>Minimum width of a 4:3 window, in units of the interface.</summary>
    private const float StandardWidth = 960;

    private readonly Game game;
    private readonly WorldRenderer worldRenderer;
    private readonly List<VisibilityWatcher> watchers = [];
    private readonly List<VisibilityWatcher> currentWatchers = [];
    private readonly List<Visual> watchedVisuals = [];
    private readonly List<Visual> currentVisuals = [];
    private readonly CoverRenderer coverRenderer;
    private readonly Action<SKCanvas> draw;
    private Canvas? cover;
    private double lastAmbientTime;
    private long ambientFrames;

    internal Display(Game game)
    {
        this.game = game;
        Pictures = new Pictures(game);
        IncrementalRenderer = new IncrementalRenderer(this, game.Clock);
        worldRenderer = new WorldRenderer(Pictures.PictureRenderer, cachesLayers: true, IncrementalRenderer);
        coverRenderer = new CoverRenderer(this, game.Clock);
        draw = canvas => Draw(canvas, worldRenderer);
        Pictures.PictureRenderer.RefreshCover = coverRenderer.Refresh;
    }

    /// <summary>The size of the window in physical pixels.</summary>
    public SKSizeI Size { get; private set; } = new((int)Units.ReferenceSize.X, (int)Units.ReferenceSize.Y);

    /// <summary>The DPI scale that the operating system wants for this screen; 1 on an ordinary one.</summary>
    public float Density { get; private set; } = 1;

    /// <summary>The part of the window without notches and rounded corners, in pixels.</summary>
    public SKRectI SafeArea { get; private set; } = new(0, 0, (int)Units.ReferenceSize.X, (int)Units.ReferenceSize.Y);

    /// <summary>
    /// Physical pixels per unit of the interface. The short side of the window has 720 units. Screens are laid out for 16:9, 4:3 and 9:16;
    /// in a window between two of these it has more, so that the layout chosen by <see cref="Shape"/> has enough room.
    /// </summary>
    public float CanvasScale => Math.Min(Math.Min(Size.Width, Size.Height) / Units.ReferenceSize.Y, Shape switch
    {
        ScreenShape.Wide => Size.Width / Units.ReferenceSize.X,
        ScreenShape.Standard => Size.Width / StandardWidth,
        _ => Size.Height / Units.ReferenceSize.X,
    });

    /// <summary>The size of the window in units of the interface.</summary>
    public Vector2 CanvasSize => new Vector2(Size.Width, Size.Height) / CanvasScale;

    /// <summary>The layout for this window: the one with the nearest aspect ratio.</summary>
    public ScreenShape Shape => (Size.Width / (float)Size.Height) switch
    {
        > 1.54f => ScreenShape.Wide,
        > 0.87f => ScreenShape.Standard,
        _ => ScreenShape.Portrait,
    };

    /// <summary>Where each frame is drawn. Null without a window, as in most tests.</summary>
    public ISurface? Surface { get; set; }

    /// <summary>Requests a full-screen window.</summary>
    public bool FullScreen { get; set; }

    /// <summary>
    /// Keeps the screen from turning off, and ambient motion at full speed, while there is no input, as during a video.
    /// </summary>
    public bool KeepScreenOn { get; set; }

    /// <summary>Requests a window in portrait (true) or landscape format (false); null leaves it as it is.</summary>
    public bool? WantsPortrait { get; set; }

    /// <summary>
    /// The canvas that hides everything else at the moment, such as between two scenes. It is redrawn even during long work on the main
    /// thread, so animate it with <see cref="Now"/> instead of the game's clock.
    /// </summary>
    public Canvas? Cover
    {
        get => cover.IfAlive();
        set => cover = value;
    }

    /// <summary>
    /// Whether background threads still render pictures behind the <see cref="Cover"/>. If it were removed now, the first frame would take
    /// long.
    /// </summary>
    public bool IsPaintingAhead => Pictures.PictureRenderer.IsPaintingAhead;

    /// <summary>
    /// Whether ambient motion (breathing, swaying, drifting) advances in this frame. Without a GPU it does so about fifteen times a second
    /// at most, and all of it in the same frame, so that the frames in between have little to repaint.
    /// </summary>
    public bool IsAmbientFrame { get; private set; } = true;

    /// <summary>
    /// Whether the sea moves in this frame: without a GPU, in every second <see cref="IsAmbientFrame"/>. The sea fills half the window and
    /// moves by less than a pixel meanwhile.
    /// </summary>
    public bool IsSlowAmbientFrame { get; private set; } = true;

    /// <summary>
    /// Whether there is no input and nothing moves fast. Fifteen frames a second look as smooth as sixty then, and even fewer when the
    /// <see cref="AmbientClock"/> has slowed down.
    /// </summary>
    public bool IsIdle => IncrementalRenderer.IsIdle;

    /// <summary>
    /// Number of seconds for which the current frame may stay on the screen if there is no input; 0 for the full frame rate.
    /// </summary>
    public double IdleFrameTime => IncrementalRenderer.IdleFrameTime;

    /// <summary>
    /// The time of the frame that is being drawn, in real seconds. During a long frame it advances whenever the <see cref="Cover"/> is
    /// redrawn.
    /// </summary>
    public double Now => coverRenderer.Now;

    /// <summary>The colour behind everything else.</summary>
    public SKColor Background { get; set; } = SKColors.Black;

    /// <summary>The main camera, through which the world is drawn: the one that was enabled last.</summary>
    public Camera? Camera { get; internal set; }

    public Pictures Pictures { get; }

    /// <summary>Raised after the size, the density or the safe area has changed.</summary>
    public event Action? Resized;

    /// <summary>
    /// Raised after everything else has been drawn, for debug markers. The canvas is in pixels from the upper left corner. While there is a
    /// handler, every frame is repainted completely.
    /// </summary>
    public event Action<SKCanvas>? DrawDebugOverlay;

    internal IncrementalRenderer IncrementalRenderer { get; }

    internal List<RigCamera> Rigs { get; } = [];

    internal List<CameraDirector> Directors { get; } = [];

    /// <summary>Called by the window when it changes.</summary>
    public void Resize(int width, int height, float density = 1, SKRectI? safeArea = null)
    {
        var size = new SKSizeI(Math.Max(width, 1), Math.Max(height, 1));
        var safe = safeArea ?? new SKRectI(0, 0, size.Width, size.Height);
        if (size == Size && density == Density && safe == SafeArea) return;
        (Size, Density, SafeArea) = (size, density, safe);
        game.InMainThread(() => Resized.Raise());
    }

    /// <summary>Renders the current state of the game, without a window.</summary>
    public Snapshot Snapshot()
    {
        using var surface = SKSurface.Create(new SKImageInfo(Size.Width, Size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        game.InMainThread(() =>
        {
            using var renderer = new WorldRenderer(Pictures.PictureRenderer, cachesLayers: false);
            Pictures.PictureRenderer.IsExact = true;
            try
            {
                renderer.Collect(game.Scenes);
                Draw(surface.Canvas, renderer);
            }
            finally
            {
                Pictures.PictureRenderer.IsExact = false;
            }
        });
        return new Snapshot(surface.Snapshot());
    }

    /// <summary>
    /// Watches whether a circle on the ground is in view of the main camera. Dispose the watcher when it is no longer needed.
    /// </summary>
    public VisibilityWatcher Watch(Vector2 centre, float radius)
    {
        var watcher = new VisibilityWatcher(this, centre, radius);
        watchers.Add(watcher);
        return watcher;
    }

    /// <summary>Keeps the <see cref="Cover"/> moving. Call this between the steps of long work on the main thread.</summary>
    public void RefreshCover() => coverRenderer.Refresh();

    internal void Watch(Visual visual)
    {
        if (!watchedVisuals.Contains(visual)) watchedVisuals.Add(visual);
    }

    internal void Forget(VisibilityWatcher watcher) => watchers.Remove(watcher);

    /// <summary>Advances the ambient clock and decides which motion this frame shows. Must be called first in each frame.</summary>
    internal void Begin()
    {
        var ambientClock = game.Clock.Ambient;
        IsAmbientFrame = Surface is not { KeepsPixels: true }
            || game.Clock.RealTime >= lastAmbientTime + IncrementalRenderer.AmbientInterval / ambientClock.MotionSpeed;
        if (IsAmbientFrame) lastAmbientTime = game.Clock.RealTime;
        if (IsAmbientFrame) ambientFrames++;
        // There is no input during a video or without a window: keep ambient motion at full speed.
        if (Surface is null || KeepScreenOn) ambientClock.Reset();
        ambientClock.Advance();
        IsSlowAmbientFrame = IsAmbientFrame && (Surface is not { KeepsPixels: true } || ambientFrames % 2 == 0);
    }

    /// <summary>
    /// Moves the cameras, then the canvases that follow them. Must be called after all objects have reached their position in this frame.
    /// </summary>
    internal void MoveCameras()
    {
        foreach (var rig in Rigs) rig.Move();
        foreach (var director in Directors) director.Direct();
        foreach (var canvas in game.Input.HitTester.Canvases)
        {
            if (canvas.IsAlive) canvas.FollowCamera();
        }
    }

    /// <summary>Draws the frame if there is a window. Then raises the events of everything that came into view or left it.</summary>
    internal void Draw()
    {
        coverRenderer.Begin();
        if (Surface?.Begin() is { } canvas)
        {
            worldRenderer.Collect(game.Scenes);
            if (Cover is not null)
            {
                IncrementalRenderer.Forget();
                Draw(coverRenderer.GetHiddenCanvas(canvas), worldRenderer, isBehindCover: true);
                coverRenderer.Show(canvas);
            }
            else
            {
                coverRenderer.Dispose();
                if (DrawDebugOverlay is not null || Surface is { KeepsPixels: false, Gpu: null })
                {
                    IncrementalRenderer.Forget();
                    Draw(canvas, worldRenderer);
                    Surface.End();
                }
                else if (Surface.KeepsPixels)
                {
                    Surface.End(IncrementalRenderer.Paint(canvas, draw));
                    IncrementalRenderer.End();
                }
                else if (IncrementalRenderer.MustPaint(canvas, draw))
                {
                    Draw(canvas, worldRenderer);
                    Surface.End();
                }
            }
            if (game.Clock.Frame % MaxFramesUnseen == 0) FreeUnseen(MaxFramesUnseen);
        }
        UpdateVisibility();
    }

    /// <summary>
    /// Draws the current frame completely on another canvas. Tests compare it with the frame of the <see cref="IncrementalRenderer"/>.
    /// </summary>
    internal void DrawAgain(SKCanvas canvas) => Draw(canvas, worldRenderer);

    /// <summary>Frees the pixels of pictures that were not drawn for a number of frames. They are rendered again when needed.</summary>
    /// <param name="frames">At least a few, because not every visible picture is repainted in each frame.</param>
    internal void FreeUnseen(int frames = 10)
    {
        Pictures.Sweep(game.Clock.Frame - frames);
        game.PuppetRigs.Sweep(game.Clock.Frame - frames);
    }

    /// <summary>Frees everything on the GPU, whose context must still exist.</summary>
    internal void End()
    {
        worldRenderer.Dispose();
        coverRenderer.Dispose();
        IncrementalRenderer.Dispose();
        Pictures.End();
    }

    /// <summary>Draws the <see cref="Cover"/> and the overlays in front of it.</summary>
    internal void DrawCover(SKCanvas canvas)
    {
        if (Cover is not { } current) return;
        Draw(canvas, current);
        var isInFront = false;
        foreach (var overlay in worldRenderer.Overlays)
        {
            if (isInFront && overlay.IfAlive() is not null) Draw(canvas, overlay);
            isInFront |= overlay == current;
        }
    }

    /// <summary>Draws one overlay. An exception is logged, so that the other overlays are still drawn.</summary>
    internal void Draw(SKCanvas canvas, IOverlay overlay)
    {
        if (IncrementalRenderer.CanSkip(canvas)) return;
        var depth = canvas.Save();
        canvas.Scale(CanvasScale);
        // A UI canvas adds a display list item for each of its elements. Any other overlay is a single item.
        var target = overlay is Canvas ? canvas : IncrementalRenderer.Open(canvas, overlay, overlay.IsRecordable);
        try
        {
            if (target is not null) overlay.Draw(target);
        }
        catch (Exception exception)
        {
            ((Component)overlay).Log(exception, nameof(Draw));
        }
        if (overlay is not Canvas) IncrementalRenderer.Close(canvas);
        IncrementalRenderer.EndGroup(canvas);
        canvas.RestoreToCount(depth);
    }

    /// <summary>
    /// Raises the events of everything that came into view or left it. Loops over copies, because handlers may start and stop watching.
    /// </summary>
    private void UpdateVisibility()
    {
        currentWatchers.AddRange(watchers);
        foreach (var watcher in currentWatchers) watcher.Update();
        currentWatchers.Clear();
        currentVisuals.AddRange(watchedVisuals);
        foreach (var visual in currentVisuals)
        {
            if (!visual.UpdateInView(Camera)) watchedVisuals.Remove(visual);
        }
        currentVisuals.Clear();
    }

    private void Draw(SKCanvas canvas, WorldRenderer worldRenderer, bool isBehindCover = false)
    {
        Pictures.PictureRenderer.Begin(canvas, game.Clock.Frame, isHidden: isBehindCover && !game.Settings.RunsSynchronously);
        DrawBackground(canvas);
        if (Camera is not null) worldRenderer.Draw(canvas, Camera.ToPixels, new SKRectI(0, 0, Size.Width, Size.Height), Background);
        foreach (var overlay in worldRenderer.Overlays)
        {
            if (isBehindCover && overlay == cover) break;
            Draw(canvas, overlay);
            coverRenderer.Refresh();
        }
        DrawDebugOverlay.Raise(canvas);
    }

    private void DrawBackground(SKCanvas canvas)
    {
        if (IncrementalRenderer.Open(canvas, this, isRecordable: true) is { } target
            && !target.TryRecord(SKRect.Create(Size.Width, Size.Height), Background.GetHashCode()))
            target.Clear(Background);
        IncrementalRenderer.Close(canvas);
    }
}
