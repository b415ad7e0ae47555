using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Something that is drawn. It draws around the place of its object in the units of the drawings: 80 to a unit of the
/// world, y downwards, as in an SVG.
/// </summary>
public abstract class Visual : Component
{
    private Action<bool>? inViewChanged;
    private bool isPrepared;

    /// <summary>
    /// The sorting layer: "Default", "Gameplay" or "UI". Within one, the order decides, then the height above the ground, then
    /// who stands lower on the screen is in front.
    /// </summary>
    public string Layer
    {
        get => SortingLayers.NameOf(LayerRank);
        set => LayerRank = SortingLayers.RankOf(value);
    }

    public int Order { get; set; }

    /// <summary>Multiplied with its colours.</summary>
    public SKColor Tint { get; set; } = SKColors.White;

    /// <summary>From 0, unseen, to 1.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Whether only what lies inside, or outside, of the masks of its sorting group is seen.</summary>
    public Masking Masking { get; set; }

    /// <summary>
    /// Says that it hardly ever changes, such as the ground. What stands still and lies next to each other is painted into one
    /// picture, which is much faster. Sprites, patterns, meshes and maps say by themselves when they look different after all.
    /// </summary>
    public bool IsStatic { get; set; }

    /// <summary>What it covers, in the units in which it draws.</summary>
    public abstract SKRect Bounds { get; }

    /// <summary>What it covers of the world; the top is the smaller number.</summary>
    public SKRect WorldBounds => (Units.FromDrawing * GameObject.WorldMatrix).Around(Bounds);

    /// <summary>
    /// Whether the main camera saw it in the last frame. Only known while there are listeners to <see cref="InViewChanged"/>.
    /// </summary>
    public bool InView { get; private set; }

    /// <summary>It came into the view of the main camera, or left it. Who was never seen never leaves.</summary>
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
    /// Whether it draws nothing but pictures, texts, <see cref="RenderCache{TLook}"/> and what it notes by <see cref="DisplayListExtensions.TryRecord"/>. Then the
    /// display sees by itself when it looks different; whatever else is drawn is painted again in each picture, also while the game rests.
    /// </summary>
    protected internal virtual bool IsRecordable => Kind.IsNoted;

    internal int LayerRank { get; private set; }

    /// <summary>Where it was, and how it looked, when it was last drawn.</summary>
    internal (Matrix3x2 World, int Version) Drawn { get; set; }

    /// <summary>Counts the changes of what it draws, apart from those of its place, its tint and its opacity.</summary>
    internal int Version { get; private set; }

    /// <summary>Around the place of its object.</summary>
    protected internal abstract void Draw(SKCanvas canvas);

    internal override void Prepare(Container services)
    {
        base.Prepare(services);
        isPrepared = true;
        if (inViewChanged is not null) Game.Display.Watch(this);
    }

    /// <summary>Looks whether it is in view now. False when no listener needs to know any more.</summary>
    internal bool Look(Camera? camera)
    {
        var seen = IsAlive && IsOn && camera is not null && WorldBounds.IntersectsWith(camera.View);
        if (seen != InView)
        {
            InView = seen;
            inViewChanged.Raise(seen);
        }
        return IsAlive && inViewChanged is not null;
    }

    /// <summary>Whether it may draw anything there, in the units in which it draws.</summary>
    internal virtual bool Intersects(SKRect part) => Bounds.IntersectsWith(part);

    /// <summary>The part that looks different since a version, in the units in which it draws; null when it may be any part.</summary>
    internal virtual SKRect? ChangedSince(int version) => null;

    /// <summary>To be called when a visual that stands still looks different from now on.</summary>
    protected void Changed() => Version++;
}
