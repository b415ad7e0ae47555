using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Asks with two pictures who is playing: the pupil that is signed in, which plays after one tap, or another child. Returns false for another
/// child.
/// </summary>
public sealed class WelcomeBackMenu : ScreenController<bool>
{
    private const float OthersWidth = 204;

    private readonly IProfile profile;
    private readonly PrimaryButton primaryButton;
    private readonly MatchButton match;
    private readonly Label nickname = new(fontSize: 38) { SmallestSize = 22, UsesEllipsis = true };

    [Inject] private readonly NextPlayMode next = null!;
    [Inject] private readonly ServiceAddresses addresses = null!;

    public WelcomeBackMenu(IProfile profile) : base("WelcomeBackMenu")
    {
        this.profile = profile;
        primaryButton = new PrimaryButton(() => StartPlaying(isMatch: false), 232, name: "play") { HasBadge = true, Locked = true };
        match = new MatchButton(() => StartPlaying(isMatch: true)) { Locked = true };
        var others = new Button("interface/children#face-ring", clicked: () => Complete(false), name: "somebody else");
        this.Holding(
            new VersionTag(Anchor.BottomRight),
            LanguageButton.Create().At(Anchor.TopLeft, 28, 27),
            match.At(Anchor.TopRight, 30, 60),
            TitleScenery.MakeStalk().For(stalk => stalk.At(Anchor.Bottom, 160, 64), portrait: stalk => stalk.At(Anchor.Bottom, 0, 470)),
            new CharacterElement("king", 0.76f).StandAt((-480, 72), (-400, -300), (-250, 150)),
            new CharacterElement("queen", 0.76f).StandAt((480, 72), (400, -300), (250, 150)),
            primaryButton.For(one => one.On(800, 366), portrait: one => one.AboveLawn(0, 756)),
            new Image("paper", "Name").Sized(250, 66).Holding(nickname.Fill(12, 3, 12, 7)).For(
                one => one.On(800, 580), portrait: one => one.AboveLawn(0, 546)),
            new Group("Others").Sized(OthersWidth, OthersWidth).Holding(
                others.Fill(), new Image("interface/school#others") { Touchable = false }.Fill(15, 15, 15, 15)).For(
                one => one.On(410, 370), portrait: one => one.AboveLawn(0, 340)),
            Drawn.Paper("Pebblecap.WelcomeBackMenu.WrongUserButton", 30).For(one => one.On(410, 580), portrait: one => one.AboveLawn(0, 204)),
            Drawn.Paper("Pebblecap.WelcomeBackMenu.WelcomeBackMessage", 36).For(
                one => one.At(Anchor.Top, 0, 34), portrait: one => one.AtMost(664).At(Anchor.Top, 0, 222)));
        ShowPupil();
    }

    /// <summary>
    /// Enables the play buttons once the pupil's data was fetched, and shows the name and the avatar again, which may have changed by that.
    /// </summary>
    public void Open()
    {
        ShowPupil();
        primaryButton.Locked = match.Locked = false;
    }

    /// <summary>Tells adults about a mistake in the services file, as the main menu does on other devices.</summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        if (addresses.Fault is null) return;
        Add(Drawn.Paper(ServicesFileCheck.MessageOf(addresses), 24, ServiceAddresses.FileName).For(
            one => one.Wrap(320).At(Anchor.TopLeft, 28, 118), portrait: one => one.Wrap(320).At(Anchor.TopLeft, 146, 27)));
    }

    private void StartPlaying(bool isMatch)
    {
        next.IsMatch = isMatch;
        Complete(true);
    }

    private void ShowPupil() => (primaryButton.Portrait, nickname.Text) = (Avatars.PictureOf(profile.Avatar), profile.Nickname);
}
