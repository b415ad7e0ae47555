using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Greets a child that was here before. One touch, and it plays. Another child can say that it is not the one who is greeted.</summary>
public sealed class WelcomeBackMenu : ScreenController<bool>
{
    private const string WelcomeBackMessage = "Pebblecap.WelcomeBackMenu.WelcomeBackMessage";

    private const float RoomForMatch = 180;

    /// <summary>So often it finds out whether another child could sign in now, in seconds.</summary>
    private const double BetweenLooks = 10;

    private readonly IProfile profile;
    private readonly PrimaryButton primaryButton;
    private readonly MatchButton match;
    private readonly Button notMe;
    private readonly Row greeting;

    [Inject] private readonly NextPlayMode next = null!;
    [Inject] private readonly ConnectionChecker connection = null!;

    /// <param name="profile">Whom it greets.</param>
    public WelcomeBackMenu(IProfile profile) : base("WelcomeBackMenu")
    {
        this.profile = profile;
        primaryButton = new PrimaryButton(() => Begin(isMatch: false), 232, name: "play") { HasBadge = true, IsClosed = true };
        match = new MatchButton(() => Begin(isMatch: true)) { Locked = true };
        notMe = new Button("answer-word", "leave", "", () => Complete(false), "not me") { FontSize = 28 }
            .For(one => one.At(Anchor.TopLeft, 28, 28), portrait: one => one.At(Anchor.Bottom, 0, 60));
        greeting = Drawn.Paper(WelcomeBackMessage, 34, profile.Nickname);
        // A long name on the button moves it aside.
        notMe.SizeChanged += greeting.Rearrange;
        // Its vines hang from the edge of the window, or over the greeting.
        this.Holding(
            LanguageButton.Make().For(one => one.At(Anchor.TopLeft, 28, 122), portrait: one => one.At(Anchor.TopLeft, 28, 27)),
            match.For(one => one.At(Anchor.TopRight, 30, 60), portrait: one => one.At(Anchor.TopRight, 30, 250)),
            TitleScenery.MakeStalk().For(stalk => stalk.At(Anchor.Bottom, 0, 64), portrait: stalk => stalk.At(Anchor.Bottom, 0, 420)),
            new CharacterElement("rook", 0.74f).StandAt((-310, 160), (-330, 160), (-230, 420)),
            new CharacterElement("bishop", 0.74f).StandAt((310, 164), (330, 164), (230, 420)),
            new CharacterElement("pawn", 0.74f).StandAt((-406, 72), (-420, -300), (-265, 210)),
            new CharacterElement("king", 0.76f).StandAt((-220, 72), (-230, 72), (-110, 200)),
            new CharacterElement("queen", 0.76f).StandAt((210, 72), (230, 72), (110, 200)),
            new CharacterElement("knight", 0.8f).StandAt((406, 72), (420, -300), (265, 210)),
            primaryButton.For(one => one.On(640, 366), portrait: one => one.AboveLawn(0, 700)),
            greeting.For(one => one.AtMost(Width - BesideNotMe - RoomForMatch).At(Anchor.TopLeft, BesideNotMe, 67 - one.Height * one.GameObject.Scale.Y / 2),
                one => one.AtMost(600).At(Anchor.Top, 0, 124 + one.Canvas!.SpareHeight / 2), one => one.AtMost(664).At(Anchor.Top, 0, 120)),
            notMe);
        Greet();
    }

    private float BesideNotMe => Math.Max(336, 28 + notMe.Width + 12);

    /// <summary>All that the child has is here: it can begin. It may have been given another name or face meanwhile.</summary>
    public void Open()
    {
        Greet();
        primaryButton.IsClosed = match.Locked = false;
    }

    /// <summary>Without a connection no other child can sign in, so it is not offered.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        _ = Run(async () =>
        {
            while (true)
            {
                notMe.GameObject.Active = await connection.Ping() is null;
                await RealSeconds(BetweenLooks);
            }
        });
    }

    private void Begin(bool isMatch)
    {
        next.IsMatch = isMatch;
        Complete(true);
    }

    private void Greet()
    {
        primaryButton.Portrait = Avatars.PictureOf(profile.Avatar);
        notMe.Localized("Pebblecap.WelcomeBackMenu.WrongUserButton", NameValidator.Shorten(profile.Nickname));
        greeting.GameObject.AllBelow<Label>().Single().Localized(WelcomeBackMessage, profile.Nickname);
    }
}
