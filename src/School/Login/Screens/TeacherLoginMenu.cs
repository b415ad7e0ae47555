/*
 * Builds the screen in its constructor and leaves the waiting to the base class: a tap on the
 * primary button calls Complete, which ends the wait in Play. Teacher is the one answer it gives,
 * so the caller gets that type for a parent too.
 */
namespace Pawnhollow.School;

/// <summary>First screen on devices where only teachers and parents sign in.</summary>
public sealed class TeacherLoginMenu : ScreenController<UserType>
{
    /// <summary>
    /// The scenery, the primary button and its caption have the same coordinates as in
    /// UserTypeSelectionMenu. Moving them here alone would make the two screens differ.
    /// </summary>
    public TeacherLoginMenu() : base("TeacherLoginMenu") => this.Holding(
        new LegalLinks(),
        new VersionTag(Anchor.TopRight),
        new ReportButton(),
        LanguageButton.Create().At(Anchor.TopLeft, 28, 27),
        TitleScenery.MakeStalk().For(stalk => stalk.At(Anchor.Bottom, 0, 64), portrait: stalk => stalk.At(Anchor.Bottom, 0, 420)),
        Drawn.MakeName().For(name => name.Hang(565, 2, TitleScenery.HangsLow(name) ? 110 : -19), portrait: name => name.Hang(660, 0, 110)),
        new CharacterElement("queen", 0.92f).StandAt((-310, 166), (-300, 166), (-180, 330)),
        new CharacterElement("king", 0.92f).StandAt((290, 166), (280, 166), (160, 330)),
        new PrimaryButton(() => Complete(UserType.Teacher), 208, "teacher", nameof(UserType.Teacher)).For(
            one => one.On(640, 366), portrait: one => one.AboveLawn(0, 710)),
        Drawn.Paper("Pebblecap.Login.LogIn", 34).For(one => one.On(640, 579), portrait: one => one.AboveLawn(0, 480)),
        new LoginEndedNote());
}
