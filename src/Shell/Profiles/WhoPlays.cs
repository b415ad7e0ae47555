using Pawnhollow.Localisation;

namespace Pawnhollow.Shell;

/// <summary>The children of the family on their lawn: a touch on a face, and that child plays. Grown-ups find their account here too.</summary>
public sealed class WhoPlays : SceneTemplate
{
    /// <summary>The width of a face where there are few, and where there are many.</summary>
    private const float Large = 184;
    private const float Small = 132;

    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load([.. Garden.Pictures(game)], progress);

    public override void Build(Scene scene)
    {
        var services = scene.Services;
        var (children, navigator) = (services.Get<IProfileManager>(), services.Get<FamilyNavigator>());
        // Behind the gate a pencil lets a touch change a child in place of letting it play.
        var pencil = new Toggle(icon: "check", offIcon: "edit", name: "edit");
        pencil.Thing.Active = navigator.IsGrownUp;
        var faces = new Framework.ProfileList(children.Count > 3 ? Small : Large, id => _ = pencil.Value ? navigator.Edit(id) : navigator.Play(id),
            navigator.IsGrownUp ? () => _ = navigator.AddChild() : null);
        faces.Show([.. children.Select(child => new ListedChild(child.Id, child.Family.EmoteId, child.Nickname))], children.Current?.Id, children.Count >= children.Capacity);
        scene.Add(Garden.Make([]));
        scene.Add(new Canvas("Children")
        {
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, -96, -12),
            new Image("interface/children#vine").Sized(16, 60).At(Anchor.Top, 96, -12),
            new Image("tray", "Sign").Sized(400, 78).At(Anchor.Top, 0, 34).Holding(
                new Label(fontSize: 38) { Colour = InterfaceColours.Cream, SmallestSize = 16 }.Says("who-plays").Sized(340, 56).At(Anchor.Middle, 0, 2)),
            new Button(icon: "back", clicked: () => _ = navigator.GoToTitle()).At(Anchor.TopLeft, 28, 27),
            pencil.At(Anchor.TopRight, 28, 27),
            faces.For(one => one.Fill(60, 190, 60, 150), upright: one => one.Fill(40, 190, 40, 240)),
            Account(services.Get<FamilyLoginAccessController>(), navigator).Fill(0, 0, 0, 30),
        });
    }

    /// <summary>Only who came through the gate sees it, and only when there is an account with a name.</summary>
    private static Group Account(FamilyLoginAccessController login, FamilyNavigator navigator)
    {
        var group = new Group("Account");
        if (!navigator.IsGrownUp || !navigator.HasAccount) return group;
        return group.Holding(
            new Button("answer-word", text: "", clicked: () => _ = navigator.LogOut(), name: "log out") { FontSize = 26 }
                .Says("logout-account", login.CurrentUser!.UserName).Sized(484, 78)
                .For(one => one.At(Anchor.Bottom, -165, 0), upright: one => one.At(Anchor.Bottom, 0, 96)),
            new Button("answer-word", text: "", clicked: () => _ = navigator.DeleteAccount(), name: "delete account") { FontSize = 26 }
                .Says("delete-account").Sized(308, 78).For(one => one.At(Anchor.Bottom, 253, 0), upright: one => one.At(Anchor.Bottom, 0, 0)));
    }
}
