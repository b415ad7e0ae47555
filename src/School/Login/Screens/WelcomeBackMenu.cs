using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Greets a returning pupil, which plays after one tap. Returns false if another pupil wants to sign in.</summary>
public sealed class WelcomeBackMenu : ScreenController<bool>
{
    private const string WelcomeBackMessage = "Pebblecap.WelcomeBackMenu.WelcomeBackMessage";
    private const string OfflineMessage = "Pebblecap.Login.LogoutOffline";

    private const float RoomForMatch = 180;

    /// <summary>Seconds between two checks of the connection.</summary>
    private const double CheckInterval = 10;

    private readonly IProfile profile;
    private readonly PrimaryButton primaryButton;
    private readonly MatchButton match;
    private readonly Button notMe;
    private readonly Row offline = Drawn.MakeOfflineNote(OfflineMessage, 330, 330);
    private readonly Row greeting;

    [Inject] private readonly NextPlayMode next = null!;
    [Inject] private readonly ConnectionChecker connection = null!;

    public WelcomeBackMenu(IProfile profile) : base("WelcomeBackMenu")
    {
        this.profile = profile;
        primaryButton = new PrimaryButton(() => StartPlaying(isMatch: false), 232, name: "play") { HasBadge = true, IsClosed = true };
        match = new MatchButton(() => StartPlaying(isMatch: true)) { Locked = true };
        notMe = new Button("answer-word", "leave", "", () => Complete(false), "not me") { FontSize = 28 }
            .For(one => one.At(Anchor.TopLeft, 28, 28), portrait: one => one.At(Anchor.Bottom, 0, 60));
        greeting = Drawn.Paper(WelcomeBackMessage, 34, profile.Nickname);
        // The greeting stands beside this button, whose width depends on the name.
        notMe.SizeChanged += greeting.Rearrange;
        offline.SizeChanged += greeting.Rearrange;
        this.Holding(
            LanguageButton.Create().For(one => one.At(Anchor.TopLeft, 28, 122), portrait: one => one.At(Anchor.TopLeft, 28, 27)),
            match.At(Anchor.TopRight, 30, 60),
            TitleScenery.MakeStalk().For(stalk => stalk.At(Anchor.Bottom, 0, 64), portrait: stalk => stalk.At(Anchor.Bottom, 0, 420)),
            new CharacterElement("rook", 0.74f).StandAt((-310, 160), (-330, 160), (-230, 420)),
            new CharacterElement("bishop", 0.74f).StandAt((310, 164), (330, 164), (230, 420)),
            new CharacterElement("pawn", 0.74f).StandAt((-406, 72), (-420, -300), (-265, 210)),
            new CharacterElement("king", 0.76f).StandAt((-220, 72), (-230, 72), (-110, 200)),
            new CharacterElement("queen", 0.76f).StandAt((210, 72), (230, 72), (110, 200)),
            new CharacterElement("knight", 0.8f).StandAt((406, 72), (420, -300), (265, 210)),
            primaryButton.For(one => one.On(640, 366), portrait: one => one.AboveLawn(0, 700)),
            greeting.For(one => one.AtMost(Width - SignOutButtonSpace - RoomForMatch)
                .At(Anchor.TopLeft, SignOutButtonSpace, 67 - one.Height * one.GameObject.Scale.Y / 2),
                one => one.AtMost(600).At(Anchor.Top, 0, 124 + one.Canvas!.SpareHeight / 2), one => one.AtMost(664).At(Anchor.Top, 0, 228)),
            notMe, offline.For(one => one.At(Anchor.TopLeft, 28, 28), portrait: one => one.At(Anchor.Bottom, 0, 60)));
        offline.GameObject.Active = false;
        ShowPupil();
    }

    private float SignOutButtonSpace => Math.Max(336, 28 + (offline.IsActive ? offline.Width : notMe.Width) + 12);

    /// <summary>
    /// Enables the play buttons once the pupil's data was fetched, and shows the name and the avatar again, which may have changed by that.
    /// </summary>
    public void Open()
    {
        ShowPupil();
        primaryButton.IsClosed = match.Locked = false;
    }

    /// <summary>Replaces the button for other pupils by a note while there is no connection, because they could not sign in.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        _ = Run(async () =>
        {
            while (true)
            {
                var failure = await connection.Ping();
                (notMe.GameObject.Active, offline.GameObject.Active) = (failure is null, failure is not null);
                if (failure is not null) ShowReason(failure);
                greeting.Rearrange();
                await RealSeconds(CheckInterval);
            }
        });
    }

    private void ShowReason(Exception failure)
    {
        offline.GameObject.AllBelow<Label>().Single()
            .Localized(ServiceFaults.Of(failure) == ServiceFault.NoAnswer ? "WelcomeBackMenu.NoAnswer" : OfflineMessage).Rearrange();
        offline.Rearrange();
    }

    private void StartPlaying(bool isMatch)
    {
        next.IsMatch = isMatch;
        Complete(true);
    }

    private void ShowPupil()
    {
        primaryButton.Portrait = Avatars.PictureOf(profile.Avatar);
        notMe.Localized("Pebblecap.WelcomeBackMenu.WrongUserButton", NameValidator.Shorten(profile.Nickname));
        greeting.GameObject.AllBelow<Label>().Single().Localized(WelcomeBackMessage, profile.Nickname);
    }
}
