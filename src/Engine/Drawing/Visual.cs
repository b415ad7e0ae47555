using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Base class of everything that is drawn in the world. It draws relative to its object in drawing units: 80 to a world unit, y downwards,
/// as in an SVG.
/// </summary>
public abstract class Visual : Component
{
    private Action<bool>? inViewChanged;
    private bool isPrepared;

    /// <summary>
    /// The sorting layer: "Default", "Gameplay" or "UI". Within a layer, visuals are sorted by order, then by height above the ground;
    /// after that, objects lower on the screen are in front.
    /// </summary>
    public string Layer
    {
        get => SortingLayers.NameOf(LayerRank);
        set => LayerRank = SortingLayers.RankOf(value);
    }

    public int Order { get; set; }

    /// <summary>Multiplies all colours of the visual.</summary>
    public SKColor Tint { get; set; } = SKColors.White;

    /// <summary>From 0 (invisible) to 1.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Whether only the parts inside or outside the masks of its sorting group are visible.</summary>
    public Masking Masking { get; set; }

    /// <summary>
    /// Marks a visual that hardly ever changes, such as the ground. Static visuals that follow each other in drawing order are cached as
    /// one layer, which is much faster. When one changes after all, it must call <see cref="Changed"/>; sprites, patterns, meshes and tile
    /// maps do.
    /// </summary>
    public bool IsStatic { get; set; }

    /// <summary>The area that it covers, in drawing units.</summary>
    public abstract SKRect Bounds { get; }

    /// <summary>The area that it covers in the world; <c>Top</c> is the lower edge, because y points upwards.</summary>
    public SKRect WorldBounds => (Units.FromDrawing * GameObject.WorldMatrix).Around(Bounds);

    /// <summary>Whether the main camera saw it in the last frame. Only updated while <see cref="InViewChanged"/> has handlers.</summary>
    public bool InView { get; private set; }

    /// <summary>Raised when it comes into view of the main camera (true) or leaves it (false). At first it counts as out of view.</summary>
    public event Action<bool> InViewChanged
    {
        add
        {
            var isFirst = inViewChanged is null;
            inViewChanged += value;
            if (isPrepared && isFirst) Game.Display.Watch(this);
        }
        remove => inViewChanged -= value;
    }

    /// <summary>
    /// Whether it draws only pictures, texts, <see cref="RenderCache{TLook}"/> and what it reports with
    /// <see cref="DisplayListExtensions.TryRecord"/>. Then the display detects all changes. Any other visual is repainted in every frame,
    /// even when the game is idle.
    /// </summary>
    protected internal virtual bool IsRecordable => Kind.IsRecordable;

    internal int LayerRank { get; private set; }

    /// <summary>Its transform and version when it was last drawn.</summary>
    internal (Matrix3x2 World, int Version) Drawn { get; set; }

    /// <summary>Counts the changes of its appearance, except those of position, tint and opacity.</summary>
    internal int Version { get; private set; }

    /// <summary>Draws it relative to its object, in drawing units.</summary>
    protected internal abstract void Draw(SKCanvas canvas);

    internal override void Prepare(Container services)
    {
        base.Prepare(services);
        isPrepared = true;
        if (inViewChanged is not null) Game.Display.Watch(this);
    }

    /// <summary>Updates <see cref="InView"/>. Returns false if it need not be watched any longer.</summary>
    internal bool UpdateInView(Camera? camera)
    {
        var seen = IsAlive && IsOn && camera is not null && WorldBounds.IntersectsWith(camera.View);
        if (seen != InView)
        {
            InView = seen;
            inViewChanged.Raise(seen);
        }
        return IsAlive && inViewChanged is not null;
    }

    /// <summary>Whether it may draw anything in this area, in drawing units.</summary>
    internal virtual bool Intersects(SKRect part) => Bounds.IntersectsWith(part);

    /// <summary>Returns the area that has changed since a version, in drawing units; null if that may be all of it.</summary>
    internal virtual SKRect? ChangedSince(int version) => null;

    /// <summary>Marks a static visual as changed, so that it is rendered again. Must be called when its appearance changes.</summary>
    protected void Changed() => Version++;
}
