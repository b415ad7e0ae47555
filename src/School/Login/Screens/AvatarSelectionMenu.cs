/*
 * Lets a pupil pick a face and hands it to the caller that awaits the screen. The constructor
 * makes one button for each entry of Avatars.OfPupils, in the same order, so one index fits both
 * lists. OnCreated sets the first choice; later the faces and arrows change it through Choose,
 * which has Show redraw the screen. Confirming or going back ends the screen through Complete, and
 * PupilWay.Receive stores the result as the pupil's avatar, even an empty one.
 */
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Screen on which a pupil selects its avatar. The primary button shows the selected one and confirms it. Returns an empty string if the
/// pupil goes back, for example because another pupil is signed in.
/// </summary>
public sealed class AvatarSelectionMenu : ScreenController<string>
{
    private const double JumpTime = 0.3;

    /// <summary>
    /// Centres of the first six faces, in the left half of the drawing. Place mirrors them for the
    /// next six, so twelve faces get separate places.
    /// </summary>
    private static readonly (float X, float Y)[] Left = [(284, 200), (146, 252), (284, 342), (146, 394), (284, 484), (146, 536)];

    private readonly PrimaryButton primaryButton;
    private readonly List<AvatarButton> faces = [];
    private int chosen;

    public AvatarSelectionMenu(IProfile profile) : base("AvatarSelectionMenu")
    {
        // Reads the index when clicked, so it confirms the latest choice.
        primaryButton = new PrimaryButton(() => Complete(Avatars.OfPupils[chosen]), 216, name: "this is me") { HasBadge = true };
        this.Holding(
            TitleScenery.MakeStalk().For(stalk => stalk.At(Anchor.Bottom, 0, 64), portrait: stalk => stalk.At(Anchor.Bottom, 0, 560)),
            Drawn.Paper("Pebblecap.WelcomeMessage", 36, profile.Nickname).For(
                one => one.AtMost(1040).At(Anchor.Top, 0, 34), one => one.AtMost(728).At(Anchor.Top, 0, 34 + one.Canvas!.SpareHeight / 2), one =>
                    one.AtMost(664).At(Anchor.Top, 0, 118)));
        for (var i = 0; i < Avatars.OfPupils.Count; i++)
        {
            // Each lambda needs its own copy, because all would share the loop variable and see
            // its final value.
            var number = i;
            var button = new AvatarButton(Avatars.OfPupils[i], () => Choose(number), 120);
            faces.Add(button);
            this.Holding(button.For(one => Place(one.Sized(120, 124), number, 1), one => Place(one.Sized(112, 116), number, 0.75f),
                one => one.Sized(124, 128).At(Anchor.Bottom, (number % 4 - 1.5f) * 156, 430 - number / 4 * 150)));
        }
        // Adding the count keeps the left arrow's index from going negative: with 12 faces, 0
        // leads to (0 + 12 - 1) % 12 = 11.
        this.Holding(
            new Button(icon: "left", clicked: () => Choose((chosen + faces.Count - 1) % faces.Count)).For(
                one => one.On(412, 372), one => one.On(540, 610), one => one.AboveLawn(-250, 870)),
            new Button(icon: "right", clicked: () => Choose((chosen + 1) % faces.Count)).For(
                one => one.On(868, 372), one => one.On(740, 610), one => one.AboveLawn(250, 870)),
            primaryButton.For(one => one.On(640, 372), portrait: one => one.AboveLawn(0, 870)),
            new Button(icon: "back", clicked: GoBack).At(Anchor.TopLeft, 28, 27));
        GameObject.Add(new KeyHandler(Key.Escape, GoBack));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Preselect a random avatar, but never the last one, for pupils that confirm without choosing.
        chosen = Game.Random.Int(0, faces.Count - 1);
        Show();
    }

    /// <summary>
    /// Squeezes the columns towards the centre by the given factor. Face 7 takes entry 1, mirrored
    /// from 146 to 1134; with 0.75 it lands at 640 + 494 * 0.75 = 1010.5.
    /// </summary>
    private static AvatarButton Place(AvatarButton button, int number, float wide)
    {
        var (x, y) = Left[number % Left.Length];
        if (number >= Left.Length) x = Units.ReferenceSize.X - x;
        var middle = Units.ReferenceSize.X / 2;
        return button.On(middle + (x - middle) * wide, y);
    }

    private void GoBack()
    {
        // The back button and Escape both lead here, so a result already given must stand.
        if (!IsComplete) Complete("");
    }

    private void Choose(int number)
    {
        if (IsComplete) return;
        chosen = number;
        Show();
        _ = primaryButton.Hop(14, JumpTime);
    }

    private void Show()
    {
        // Visits every face, so that the previous choice loses its mark.
        for (var i = 0; i < faces.Count; i++) faces[i].IsChosen = i == chosen;
        primaryButton.Portrait = Avatars.PictureOf(Avatars.OfPupils[chosen]);
    }
}
