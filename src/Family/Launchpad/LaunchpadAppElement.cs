using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>A game on the reel: its island, and its name, which rises once the island is in the middle.</summary>
public sealed class LaunchpadAppElement : Element
{
    /// <summary>The name appears if the island is nearer to the middle than this: 1 is the middle, 0 a reel's width away.</summary>
    private const float ShownAbove = 0.99f;

    /// <summary>The name disappears if the island is farther from the middle than this, in the same unit.</summary>
    private const float HiddenBelow = 0.94f;

    /// <summary>Fade-in time of the name, in seconds.</summary>
    private const float ComingTime = 1;

    /// <summary>Fade-out time of the name, in seconds. It is gone before the next name appears.</summary>
    private const float GoingTime = 0.3f;

    /// <summary>Distance by which the name rises while it appears, in canvas units.</summary>
    private const float Rise = 135;

    /// <summary>Scale of the name when it begins to appear.</summary>
    private const float Smallest = 0.25f;

    /// <summary>Width of the shadow and leaves at each side of the logo. The book button beside the logo may overlap them.</summary>
    private const float Margin = 24;

    /// <summary>Distance from the edge of the logo to the centre of the book button.</summary>
    private const float BookDistance = 40;
    private const float BookSize = 84;

    private readonly LaunchpadAppItem app;
    private readonly Island island;
    private readonly FixedSizeImage logo;
    private readonly Button book;
    private readonly Group name = new("Name");
    private bool logoShowing;

    /// <param name="app">The game to show.</param>
    /// <param name="size">Scale of the island.</param>
    /// <param name="onLearnMore">Called when the book is tapped, to open the information for parents.</param>
    /// <param name="onTouched">Called when the island is tapped.</param>
    public LaunchpadAppElement(LaunchpadAppItem app, float size, Action onLearnMore, Action onTouched) : base($"place {app.Id}")
    {
        this.app = app;
        island = new Island(app, size);
        logo = new FixedSizeImage(app.Logo);
        book = new Button(icon: $"{app.Island}#book", clicked: onLearnMore, name: "learn more").Sized(BookSize, BookSize * 80 / 76);
        var ground = new Group("ground").Sized(540 * size, 330 * size).At(Anchor.Middle, 0, 40 * size);
        var touches = new TouchArea();
        touches.Clicked += _ => onTouched();
        this.Holding(ground.With(touches), island, name.At(Anchor.Middle).Holding(logo, book));
        (name.Touchable, name.Opacity) = (false, 0);
    }

    /// <summary>Distance of the name below the middle of the ground, in canvas units.</summary>
    public float NameDepth { get; set; }

    /// <summary>Opacity of the name, 0 to 1.</summary>
    public float Alpha { get; private set; }

    /// <summary>Opacity of the book within the name, 0 to 1.</summary>
    public float BookAlpha { get; set; } = 1;

    public void Cheer() => island.Cheer();

    /// <summary>Fades the name in or out, by the distance from the middle: 1 there, 0 a reel's width away. Call this every frame.</summary>
    public void Follow(float centred)
    {
        if (logoShowing ? centred < HiddenBelow : centred > ShownAbove) logoShowing = !logoShowing;
        Alpha = Math.Clamp(Alpha + GameObject.DeltaTime / (logoShowing ? ComingTime : -GoingTime), 0, 1);
        (name.Opacity, name.Touchable, island.Touchable) = (Alpha, logoShowing, logoShowing);
        book.Opacity = BookAlpha;
        var rise = Alpha * (2 - Alpha);
        name.AnchoredPosition = new Vector2(0, -NameDepth - Rise * (1 - rise));
        name.GameObject.Scale = new Vector2(Smallest + (1 - Smallest) * rise);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var half = Game.Content.Get<Picture>(app.Logo).Box.Width / 2 - Margin;
        // In portrait, centre the logo and the book together.
        var aside = Game.Display.Shape == ScreenShape.Portrait ? BookDistance / 2 : 0;
        logo.At(Anchor.Middle, -aside, 0);
        book.At(Anchor.Middle, half + BookDistance - aside, 0);
    }
}
