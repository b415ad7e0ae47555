namespace Pawnhollow.Content;

/// <summary>
/// The villain beside the last battle: he holds his wig while his king is in danger, and cheers when his side has captured a piece.
/// </summary>
public sealed class VillainSpectator : Component
{
    [Self] private readonly Fortress fortress = null!;
    [Child] private readonly Animator animator = null!;

    private int playerPieces;

    protected override void OnStarted() => fortress.FinalBattle.Published += React;

    protected override void OnDestroyed()
    {
        if (fortress.FinalBattle.IfAlive() is { } battle) battle.Published -= React;
    }

    /// <summary>Reacts to an event of the battle. The game does not wait for him.</summary>
    private Task React(PlayEvent moment)
    {
        switch (moment)
        {
            case PlayEvent.BoardApproached: Show("enter", "hum-villain"); break;
            case PlayEvent.BattleStarted: playerPieces = 0; break;
            case PlayEvent.KingStateChanged({ State: not KingState.Safe } king, _) when king.Piece.Team == fortress.FinalBattle.Settings.OtherTeam:
                Show("check", "stamp");
                break;
            case PlayEvent.PlayerTurnStarted:
                var left = fortress.FinalBattle.GetSide(player: true).Count;
                if (left < playerPieces) Show("happy", "giggle");
                playerPieces = left;
                break;
            case PlayEvent.BattleWon: Show("stamp", "sigh"); break;
        }
        return Task.CompletedTask;
    }

    private void Show(string clip, string sound)
    {
        _ = animator.PlayOnce(clip);
        Game.Sounds.PlayAt(GameObject.WorldPosition, sound);
    }
}
