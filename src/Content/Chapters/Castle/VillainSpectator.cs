namespace Pawnhollow.Content;

/// <summary>
/// The villain beside the field of his battle: he holds his wig while his king is in danger, and cheers when he has taken a piece.
/// </summary>
public sealed class VillainSpectator : Component
{
    [Self] private readonly Fortress fortress = null!;
    [Child] private readonly Animator animator = null!;

    private int rivals;

    protected override void OnStarted() => fortress.FinalBattle.Published += Feel;

    protected override void OnDestroyed()
    {
        if (fortress.FinalBattle.IfAlive() is { } battle) battle.Published -= Feel;
    }

    /// <summary>Shows how he feels. Play does not wait for him.</summary>
    private Task Feel(PlayEvent moment)
    {
        switch (moment)
        {
            case PlayEvent.BoardApproached: Show("enter", "hum-villain"); break;
            case PlayEvent.BattleStarted: rivals = 0; break;
            case PlayEvent.KingStateChanged({ State: not KingState.Safe } king, _) when king.Piece.Team == fortress.FinalBattle.Settings.OtherTeam:
                Show("check", "stamp");
                break;
            case PlayEvent.PlayerTurnStarted:
                var left = fortress.FinalBattle.GetSide(player: true).Count;
                if (left < rivals) Show("happy", "giggle");
                rivals = left;
                break;
            case PlayEvent.BattleWon: Show("stamp", "sigh"); break;
        }
        return Task.CompletedTask;
    }

    private void Show(string clip, string sound)
    {
        _ = animator.Play(clip);
        Game.Sounds.PlayAt(GameObject.WorldPosition, sound);
    }
}
