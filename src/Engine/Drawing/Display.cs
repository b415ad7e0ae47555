using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// What the child sees: the world through the main camera, and over it the interface. The window gives it a
/// <see cref="Surface"/>; without one, <see cref="Snapshot"/> makes a picture at any time.
/// </summary>
public sealed class Display
{
    /// <summary>Pixels that were not drawn for so many frames are freed.</summary>
    private const int MaxFramesUnseen = 1200;

    /// <summary>Units that a window like 4:3 has in its width.</summary>
    private const float SquareWidth = 960;

    private readonly Game game;
    private readonly WorldRenderer worldRenderer;
    private readonly List<VisibilityWatcher> circles = [];
    private readonly List<VisibilityWatcher> circlesNow = [];
    private readonly List<Visual> visuals = [];
    private readonly List<Visual> visualsNow = [];
    private readonly CoverRenderer coverRenderer;
    private readonly Action<SKCanvas> draw;
    private Canvas? cover;
    private double lastBeat;
    private long beats;

    internal Display(Game game)
    {
        this.game = game;
        Pictures = new Pictures(game);
        IncrementalRenderer = new IncrementalRenderer(this, game.Clock);
        worldRenderer = new WorldRenderer(Pictures.PictureRenderer, keepsStill: true, IncrementalRenderer);
        coverRenderer = new CoverRenderer(this, game.Clock);
        draw = canvas => Draw(canvas, worldRenderer);
        Pictures.PictureRenderer.RefreshCover = coverRenderer.Refresh;
    }

    /// <summary>In real pixels.</summary>
    public SKSizeI Size { get; private set; } = new((int)Units.ReferenceSize.X, (int)Units.ReferenceSize.Y);

    /// <summary>How much larger the system wants everything to be than on an ordinary screen.</summary>
    public float Density { get; private set; } = 1;

    /// <summary>The part that no notch and no rounded corner covers, in pixels.</summary>
    public SKRectI SafeArea { get; private set; } = new(0, 0, (int)Units.ReferenceSize.X, (int)Units.ReferenceSize.Y);

    /// <summary>
    /// Real pixels to one unit of the interface: the short side of the window has 720 of them. Screens are laid out for 16:9, 4:3 and
    /// 9:16; in a window between two of them it has more, so that there is as much room as in the one whose layout it gets.
    /// </summary>
    public float CanvasScale => Math.Min(Math.Min(Size.Width, Size.Height) / Units.ReferenceSize.Y, Shape switch
    {
        ScreenShape.Wide => Size.Width / Units.ReferenceSize.X,
        ScreenShape.Standard => Size.Width / SquareWidth,
        _ => Size.Height / Units.ReferenceSize.X,
    });

    /// <summary>The window in units of the interface.</summary>
    public Vector2 CanvasSize => new Vector2(Size.Width, Size.Height) / CanvasScale;

    /// <summary>The shape of the window; between two, the nearer.</summary>
    public ScreenShape Shape => (Size.Width / (float)Size.Height) switch
    {
        > 1.54f => ScreenShape.Wide,
        > 0.87f => ScreenShape.Standard,
        _ => ScreenShape.Portrait,
    };

    /// <summary>Where each frame is drawn; none in tests.</summary>
    public ISurface? Surface { get; set; }

    /// <summary>Whether the window should fill the whole screen.</summary>
    public bool FullScreen { get; set; }

    /// <summary>Whether the screen must not go dark by itself, as while the child watches a film.</summary>
    public bool KeepScreenOn { get; set; }

    /// <summary>Whether the window should be higher than wide; without a word it stays as it is.</summary>
    public bool? WantsPortrait { get; set; }

    /// <summary>
    /// The screen that hides all else just now, such as between two scenes. It is drawn again and again also while something takes
    /// long behind it, so let it move by <see cref="Now"/>.
    /// </summary>
    public Canvas? Cover
    {
        get => cover.IfAlive();
        set => cover = value;
    }

    /// <summary>Whether something behind the <see cref="Cover"/> is still being painted. If it rose now, the first frame would take long.</summary>
    public bool IsPaintingAhead => Pictures.PictureRenderer.IsPaintingAhead;

    /// <summary>
    /// Whether what only breathes, sways or drifts goes on in this frame. Without a graphics card it does so fifteen times a second at most, and all
    /// of it at the same moment, so that there is little to paint in between.
    /// </summary>
    public bool IsAmbientFrame { get; private set; } = true;

    /// <summary>Every second <see cref="IsAmbientFrame"/>, for the sea: it fills half the window and moves by less than a pixel meanwhile.</summary>
    public bool IsSlowAmbientFrame { get; private set; } = true;

    /// <summary>
    /// Whether the child does nothing, and nothing moves that an eye would follow. Fifteen pictures a second show the same then as sixty, and
    /// fewer in a light <see cref="AmbientClock"/>.
    /// </summary>
    public bool IsIdle => IncrementalRenderer.IsIdle;

    /// <summary>How many seconds the picture that is shown may stay, if nobody does anything. 0 while somebody plays.</summary>
    public double IdleFrameTime => IncrementalRenderer.IdleFrameTime;

    /// <summary>The moment that is drawn, in real seconds. Within a long frame it goes on.</summary>
    public double Now => coverRenderer.Now;

    /// <summary>What lies behind everything.</summary>
    public SKColor Background { get; set; } = SKColors.Black;

    /// <summary>The camera through which the world is seen: the one switched on last.</summary>
    public Camera? Camera { get; internal set; }

    public Pictures Pictures { get; }

    /// <summary>After the size, the density or the safe area has changed.</summary>
    public event Action? Resized;

    /// <summary>After all else has been drawn, in pixels from the upper left corner: for marks that help those who make the game.</summary>
    public event Action<SKCanvas>? DrawDebugOverlay;

    internal IncrementalRenderer IncrementalRenderer { get; }

    internal List<RigCamera> Rigs { get; } = [];

    internal List<CameraDirector> Directors { get; } = [];

    /// <summary>Called by the window.</summary>
    public void Resize(int width, int height, float density = 1, SKRectI? safeArea = null)
    {
        var size = new SKSizeI(Math.Max(width, 1), Math.Max(height, 1));
        var safe = safeArea ?? new SKRectI(0, 0, size.Width, size.Height);
        if (size == Size && density == Density && safe == SafeArea) return;
        (Size, Density, SafeArea) = (size, density, safe);
        game.InMainThread(() => Resized.Raise());
    }

    /// <summary>A picture of the game as it stands now, drawn without any window.</summary>
    public Snapshot Snapshot()
    {
        using var surface = SKSurface.Create(new SKImageInfo(Size.Width, Size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        game.InMainThread(() =>
        {
            using var once = new WorldRenderer(Pictures.PictureRenderer, keepsStill: false);
            Pictures.PictureRenderer.IsExact = true;
            try
            {
                once.Collect(game.Scenes);
                Draw(surface.Canvas, once);
            }
            finally
            {
                Pictures.PictureRenderer.IsExact = false;
            }
        });
        return new Snapshot(surface.Snapshot());
    }

    /// <summary>Tells from now on whether a circle on the ground is in view. Dispose it in the end.</summary>
    public VisibilityWatcher Watch(Vector2 centre, float radius)
    {
        var watcher = new VisibilityWatcher(this, centre, radius);
        circles.Add(watcher);
        return watcher;
    }

    /// <summary>To be called between the pieces of work that takes long, so that a <see cref="Cover"/> in front of it moves on.</summary>
    public void RefreshCover() => coverRenderer.Refresh();

    internal void Watch(Visual visual)
    {
        if (!visuals.Contains(visual)) visuals.Add(visual);
    }

    internal void Forget(VisibilityWatcher watcher) => circles.Remove(watcher);

    /// <summary>To be called first in each frame.</summary>
    internal void Begin()
    {
        var ambientClock = game.Clock.Ambient;
        IsAmbientFrame = Surface is not { KeepsPixels: true } || game.Clock.RealTime >= lastBeat + IncrementalRenderer.BetweenPictures / ambientClock.MotionSpeed;
        if (IsAmbientFrame) lastBeat = game.Clock.RealTime;
        if (IsAmbientFrame) beats++;
        // In a film nobody has anything to touch, and without a window nobody is there.
        if (Surface is null || KeepScreenOn) ambientClock.Reset();
        ambientClock.Advance();
        IsSlowAmbientFrame = IsAmbientFrame && (Surface is not { KeepsPixels: true } || beats % 2 == 0);
    }

    /// <summary>Everybody stands where he will be seen; now the cameras can go there.</summary>
    internal void MoveCameras()
    {
        foreach (var rig in Rigs) rig.Move();
        foreach (var director in Directors) director.Direct();
    }

    /// <summary>Draws the frame, if there is a window, and then tells who came into view or left it.</summary>
    internal void Draw()
    {
        coverRenderer.Begin();
        if (Surface?.Begin() is { } canvas)
        {
            worldRenderer.Collect(game.Scenes);
            if (Cover is not null)
            {
                IncrementalRenderer.Forget();
                Draw(coverRenderer.Aside(canvas), worldRenderer, isBehind: true);
                coverRenderer.Show(canvas);
            }
            else
            {
                coverRenderer.Dispose();
                if (DrawDebugOverlay is not null || Surface is { KeepsPixels: false, Card: null })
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
        Look();
    }

    /// <summary>Draws all of the picture that is just being shown on another canvas, to compare it with one that was only retouched.</summary>
    internal void DrawAgain(SKCanvas canvas) => Draw(canvas, worldRenderer);

    /// <summary>Frees pixels that were not drawn for so many frames. They come back when they are needed.</summary>
    /// <param name="frames">A few at least: not all that is seen is painted in each of them.</param>
    internal void FreeUnseen(int frames = 10)
    {
        Pictures.Sweep(game.Clock.Frame - frames);
        game.PuppetRigs.Sweep(game.Clock.Frame - frames);
    }

    /// <summary>Frees what lies on the graphics card, which must still be there.</summary>
    internal void End()
    {
        worldRenderer.Dispose();
        coverRenderer.Dispose();
        IncrementalRenderer.Dispose();
        Pictures.End();
    }

    /// <summary>Draws what hides all else, with all that lies in front of it.</summary>
    internal void DrawCover(SKCanvas canvas)
    {
        if (Cover is not { } hiding) return;
        Draw(canvas, hiding);
        var isInFront = false;
        foreach (var overlay in worldRenderer.Overlays)
        {
            if (isInFront && overlay.IfAlive() is not null) Draw(canvas, overlay);
            isInFront |= overlay == hiding;
        }
    }

    /// <summary>Draws one part of the interface. If it can't be drawn, that is a line in the log, and the others still are.</summary>
    internal void Draw(SKCanvas canvas, IOverlay overlay)
    {
        if (IncrementalRenderer.CanSkip(canvas)) return;
        var depth = canvas.Save();
        canvas.Scale(CanvasScale);
        // What lies in a canvas of the interface is looked at piece by piece.
        var target = overlay is Canvas ? canvas : IncrementalRenderer.Open(canvas, overlay, overlay.IsNoted);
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

    /// <summary>Tells who came into view and who left it. Listeners may begin and end watches.</summary>
    private void Look()
    {
        circlesNow.AddRange(circles);
        foreach (var circle in circlesNow) circle.Look();
        circlesNow.Clear();
        visualsNow.AddRange(visuals);
        foreach (var visual in visualsNow)
        {
            if (!visual.Look(Camera)) visuals.Remove(visual);
        }
        visualsNow.Clear();
    }

    private void Draw(SKCanvas canvas, WorldRenderer worldRenderer, bool isBehind = false)
    {
        Pictures.PictureRenderer.Begin(canvas, game.Clock.Frame, isHidden: isBehind && !game.Settings.RunsSynchronously);
        DrawBackground(canvas);
        if (Camera is not null) worldRenderer.Draw(canvas, Camera.ToPixels, new SKRectI(0, 0, Size.Width, Size.Height), Background);
        foreach (var overlay in worldRenderer.Overlays)
        {
            if (isBehind && overlay == cover) break;
            Draw(canvas, overlay);
            coverRenderer.Refresh();
        }
        DrawDebugOverlay.Raise(canvas);
    }

    private void DrawBackground(SKCanvas canvas)
    {
        if (IncrementalRenderer.Open(canvas, this, isNoted: true) is { } target && !target.TryRecord(SKRect.Create(Size.Width, Size.Height), Background.GetHashCode()))
            target.Clear(Background);
        IncrementalRenderer.Close(canvas);
    }
}
