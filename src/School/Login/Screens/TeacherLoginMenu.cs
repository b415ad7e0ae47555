namespace Pawnhollow.School;

/// <summary>The first screen where only teachers and parents sign in.</summary>
public sealed class TeacherLoginMenu : ScreenController<UserType>
{
    public TeacherLoginMenu() : base("TeacherLoginMenu") => this.Holding(
        new LegalLinks(),
        LanguageSign.Make().At(Anchor.TopLeft, 28, 27),
        Garden.MakeStalk().For(stalk => stalk.At(Anchor.Bottom, 0, 64), upright: stalk => stalk.At(Anchor.Bottom, 0, 420)),
        Drawn.MakeName().For(name => name.Hang(565, 2, Garden.HangsLow(name) ? 110 : -19), upright: name => name.Hang(660, 0, 110)),
        new Friend("queen", 0.92f).StandAt((-310, 166), (-300, 166), (-180, 330)),
        new Friend("king", 0.92f).StandAt((290, 166), (280, 166), (160, 330)),
        new Flower(() => Complete(UserType.Teacher), 208, "teacher", nameof(UserType.Teacher)).For(
            one => one.On(640, 366), upright: one => one.AboveLawn(0, 710)),
        Drawn.Paper("Pebblecap.Login.LogIn", 34).For(one => one.On(640, 579), upright: one => one.AboveLawn(0, 480)));
}
