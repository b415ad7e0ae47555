using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>Carousel of the islands of all games. The name of the one in the middle rises in front of its island.</summary>
public sealed class LaunchpadAppReel() : AppReel<LaunchpadAppElement>("Reel", 0.3f)
{
    /// <summary>
    /// Extra distance between the islands at the start of the entry animation, as a share. Only one island is in the window then, as at the end
    /// of the flight, even if the window is very wide.
    /// </summary>
    private const float Apart = 0.8f;

    /// <summary>Duration of the entry animation, in seconds.</summary>
    private const double ComingTime = 0.5;

    private float apart = Apart;
    private int closest;

    /// <summary>Raised when the book of a game is tapped, to open the information for parents.</summary>
    public event Action<LaunchpadAppItem>? LearnMore;

    /// <summary>Scale of the islands, distance of their ground from the upper edge, and distance of the name below the ground.</summary>
    public (float Size, float Ground, float Name) Measures
    {
        get;
        set
        {
            field = value;
            Renew();
        }
    } = (0.9f, 322, 124);

    /// <summary>The game in the middle. During a transition it is the previous one until its name has faded out.</summary>
    public LaunchpadAppItem ClosestApp => AppAt(closest);

    /// <summary>Opacity of the name of <see cref="ClosestApp"/>, 0 to 1. The buttons below the name fade with it.</summary>
    public float Alpha { get; private set; }

    /// <summary>Opacity of the books, 0 to 1.</summary>
    public float BookAlpha { get; set; } = 1;

    /// <summary>Smallest distance between two islands, in canvas units.</summary>
    public float MinWidth { get; init; } = 600;

    /// <summary>Largest distance between two islands, in canvas units.</summary>
    public float MaxWidth { get; init; } = 650;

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
