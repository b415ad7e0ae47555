using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>The islands of all games, side by side. The name of the one in the middle rises before it.</summary>
public sealed class LaunchpadAppReel() : AppReel<LaunchpadAppElement>("Reel", 0.3f)
{
    private const float MinWidth = 600;
    private const float MaxWidth = 650;

    /// <summary>How much farther apart they are when they come, and how long they need to come together.</summary>
    private const float Apart = 0.6f;
    private const double ComingTime = 0.5;

    private float apart = Apart;
    private int closest;

    /// <summary>A parent wants to read of a game.</summary>
    public event Action<LaunchpadAppItem>? LearnMore;

    /// <summary>How large the islands are beside their drawings, where their ground lies below the upper edge, and how far below that the name.</summary>
    public (float Size, float Ground, float Name) Measures
    {
        get;
        set
        {
            field = value;
            Renew();
        }
    } = (0.9f, 322, 124);

    /// <summary>The game in the middle. On the way to the next one it is the one that leaves, as long as its name is seen.</summary>
    public LaunchpadAppItem ClosestApp => AppAt(closest);

    /// <summary>How much of its name is there. The buttons below it come and go with that.</summary>
    public float Alpha { get; private set; }

    /// <summary>How much of the book is seen.</summary>
    public float BookAlpha { get; set; } = 1;

    protected override float PlaceWidth => Math.Clamp(Width / 2, MinWidth, MaxWidth);

    protected override void OnStarted() => _ = Run(async () => await Tween(ComingTime, Ease.QuadOut, t => apart = Apart * (1 - t)));

    protected override void Update()
    {
        base.Update();
        var (index, named) = Places.MaxBy(place => place.Value.Alpha);
        (Alpha, closest) = (named.Alpha, named.Alpha > 0 ? index : (int)MathF.Round(Position));
    }

    protected override LaunchpadAppElement Spawn(int index)
    {
        var app = AppAt(index);
        return new LaunchpadAppElement(app, Measures.Size, () => LearnMore.Raise(app), () =>
        {
            if (Touch(index)) Places[index].Cheer();
        })
        { NameDepth = Measures.Name }.At(Anchor.Top, 0, Measures.Ground);
    }

    protected override void Show(LaunchpadAppElement place, float away)
    {
        var way = away * PlaceWidth;
        place.AnchoredPosition = new Vector2(way * (1 + apart), -Measures.Ground);
        place.BookAlpha = BookAlpha;
        place.Follow(1 - Math.Min(MathF.Abs(way) / Width, 1));
    }
}
