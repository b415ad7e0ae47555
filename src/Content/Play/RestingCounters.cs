namespace Pawnhollow.Content;

/// <summary>
/// While somebody fights, counters and map make room for the banner and for the way out. The bar and the bag follow as soon as all pieces
/// have come out of them, and are there again when the battle is over. While the view moves to another board, whoever quickly touches a
/// counter means the square below it. The sun comes out where the counters were when the banner or the map would hide it.
/// </summary>
public sealed class RestingCounters(PlayScreen screen, Surroundings around) : Component
{
    [Inject] private readonly CameraSystem camera = null!;
    [Inject] private readonly BoardTrail trail = null!;

    private BattleRuler[] battles = [];
    private BattleStage[] stages = [];
    private bool areResting;
    private bool isMapResting;
    private bool isBarResting;

    private bool IsBarEmpty => Array.Exists(stages, stage => stage.IsOpen);

    /// <summary>Who won also lets the pieces go back to their seats first.</summary>
    private bool IsBattleOpen => Array.Exists(battles,
        battle => battle.BattleBoard.Controller is { Enabled: true, CurrentState: not BoardController.State.StandingBy });

    private bool IsFighting => IsBarEmpty
        || Array.Exists(battles, battle => battle.BattleBoard.Controller is { CurrentState: BoardController.State.SettingUp });

    protected override void Started()
    {
        battles = [.. Thing.Scene.All<BattleRuler>(asleepToo: true)];
        stages = [.. Thing.Scene.All<BattleStage>(asleepToo: true)];
    }

    protected override void Step()
    {
        Rest(ref areResting, IsFighting, screen.Coins, screen.Crowns);
        // From a house one doesn't see the land.
        Rest(ref isMapResting, areResting || around.IsInside, screen.MapButton, screen.HelpSwitch);
        around.IsSunAside = areResting || trail.IsSeenFromAfar;
        Rest(ref isBarResting, IsBarEmpty || isBarResting && IsBattleOpen, screen.Pieces, screen.Bag);
        screen.Coins.Touchable = screen.Crowns.Touchable = !camera.Director.IsBlending;
    }

    private static void Rest(ref bool before, bool now, params ReadOnlySpan<Element> elements)
    {
        if (before == now) return;
        before = now;
        foreach (var element in elements) _ = element.FadeTo(now ? 0 : 1, 0.25);
    }
}
