namespace Pawnhollow.School;

/// <summary>The first screen where only teachers and parents sign in.</summary>
public sealed class TeacherLoginMenu : ScreenController<UserType>
{
    public TeacherLoginMenu() : base(nameof(TeacherLoginMenu)) => this.Holding(
        new LegalLinks(),
        Garden.MakeStalk().For(stalk => stalk.At(Anchor.Bottom, 0, 64), upright: stalk => stalk.At(Anchor.Bottom, 0, 420)),
        new Image("interface/name", "name").For(name => name.Sized(565, 172).At(Anchor.Top, 2, Garden.HangsLow(name) ? 110 : -19),
            upright: name => name.Sized(660, 200).At(Anchor.Top, 0, 110)),
        new Friend("queen", 0.92f).StandAt((-310, 166), (-300, 166), (-180, 330)),
        new Friend("king", 0.92f).StandAt((290, 166), (280, 166), (160, 330)),
        new Flower(() => Complete(UserType.Teacher), 208, "teacher", nameof(UserType.Teacher)).For(
            one => one.On(640, 366), upright: one => one.AboveLawn(0, 710)),
        Drawn.Paper("Pebblecap.Login.LogIn", 34).For(one => one.On(640, 579), upright: one => one.AboveLawn(0, 480)));
}
