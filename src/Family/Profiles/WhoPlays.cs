/*
 * Prepare loads the title scenery's pictures; Build then adds that scenery, an idle timeout and
 * the profile screen, whose callbacks lead to the navigators.
 */
namespace Pawnhollow.Family;

/// <summary>Scene in which the family selects the child who plays. Adults can also log out or delete the account.</summary>
public sealed class WhoPlays : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load([.. TitleScenery.Pictures(game)], progress);

    public override void Build(Scene scene)
    {
        var (navigator, parents) = (scene.Services.Get<FamilyNavigator>(), scene.Services.Get<ParentsNavigator>());
        var login = scene.Services.Get<FamilyLoginAccessController>();
        // Decided once per build: without an adult in a named account it is null, which also
        // selects the first pair of numbers below and leaves out the panel.
        var account = parents.IsAdult && login.HasNamedAccount ? new AccountManagementView() : null;
        scene.Add(TitleScenery.Make([]));
        // The lambda reads LoggingIn when called, not its value now.
        scene.Add(new GameObject("Timeout", new IdleTimeout(() => login.LoggingIn)) { IgnoresPause = true });
        scene.Add(new Canvas("Children")
        {
            new GameProfileScreen(() => _ = navigator.GoToTitle(), id => _ = navigator.Play(id), () => _ = parents.AddChild(),
                account is null ? (74, 114) : (124, 210)),
        }.Holding(account is null ? [] : [account.Fill(0, 0, 0, 30)]));
    }
}
