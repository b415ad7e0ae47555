using Pawnhollow.Backend;
using Pawnhollow.Core;
using SkiaSharp;

namespace Pawnhollow.Account;

/// <summary>Lets a pupil, a teacher or a parent sign in, join a class and sign out again, with services that come and go.</summary>
public sealed class Login : SceneTemplate
{
    private const string Garden = "screens/title#title-";

    public override void Install(Container services)
    {
        if (!services.Has<ILoginAccessController>()) new LoginInstaller().Install(services);
    }

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0x98, 0xbd, 0x62);
        scene.Add(new Canvas("Garden", -1)
        {
            new Image(Garden + "sky").Fill(-400, 0, -400, 250),
            Layer("air"), Layer("far"), Layer("hollow"), Layer("meadow"), Layer("left"), Layer("right"),
            Layer("bushes"), Layer("lawn"), Layer("front"),
        });
        scene.Add(new Canvas("Login")
        {
            new Image("interface/name", "name").Sized(600, 182).At(Anchor.Top, 2, -20),
            new LoginDesk().Fill(),
        });
    }

    /// <summary>A picture that was drawn for the whole window.</summary>
    private static Cutout Layer(string name) =>
        new Cutout(Garden + name).At(Anchor.Bottom, -Units.ReferenceSize.X / 2, Units.ReferenceSize.Y);
}
