namespace Pawnhollow.Content;

/// <summary>While somebody fights, the counters make room for the banner and for the way out.</summary>
public sealed class RestingCounters(PlayScreen screen) : Component
{
    private BattleRuler[] battles = [];
    private bool areResting;

    private bool IsFighting => Array.Exists(battles, battle => battle.PlayerUI is { Active: true }
        || battle.BattleBoard.Controller is { CurrentState: BoardController.State.SettingUp });

    protected override void Started() => battles = [.. Thing.Scene.All<BattleRuler>(true)];

    protected override void Step()
    {
        if (IsFighting == areResting) return;
        areResting = !areResting;
        foreach (var counter in (Element[])[screen.Coins, screen.Crowns]) _ = counter.FadeTo(areResting ? 0 : 1, 0.25);
    }
}
