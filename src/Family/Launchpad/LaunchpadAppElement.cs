using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>A game on the reel: its island, and its name, which rises once the island is in the middle.</summary>
public sealed class LaunchpadAppElement : Element
{
    /// <summary>So near to the middle the name comes, and so far from it it goes, as shares of the width of the reel.</summary>
    private const float ShownAbove = 0.99f;
    private const float HiddenBelow = 0.94f;

    /// <summary>How long a name takes to come and to go, in seconds. It is gone before the next one comes.</summary>
    private const float ComingTime = 1;
    private const float GoingTime = 0.3f;

    private const float Rise = 135;
    private const float Smallest = 0.25f;

    /// <summary>The sign without its shadow and leaves ends so much before its drawing; the book stands beside it.</summary>
    private const float Margin = 24;
    private const float BesideSign = 40;
    private const float BookSize = 84;

    private readonly LaunchpadAppItem app;
    private readonly Island island;
    private readonly FixedSizeImage logo;
    private readonly Button book;
    private readonly Group name = new("Name");
    private bool logoShowing;

    /// <param name="app">The game.</param>
    /// <param name="size">How large the island is beside its drawing.</param>
    /// <param name="onLearnMore">A parent wants to read of it.</param>
    /// <param name="onTouched">The island was touched.</param>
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

    /// <summary>How far below the middle of the ground the name stands.</summary>
    public float NameDepth { get; set; }

    /// <summary>How much of the name is there, from 0 to 1.</summary>
    public float Alpha { get; private set; }

    /// <summary>How much of the book is seen, where the name alone does not decide it.</summary>
    public float BookAlpha { get; set; } = 1;

    public void Cheer() => island.Cheer();

    /// <summary>Comes or goes, by how near it is to the middle: 1 there, 0 a whole width away.</summary>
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
        // In a narrow window sign and book stand in the middle together.
        var aside = Game.Display.Shape == ScreenShape.Portrait ? BesideSign / 2 : 0;
        logo.At(Anchor.Middle, -aside, 0);
        book.At(Anchor.Middle, half + BesideSign - aside, 0);
    }
}
