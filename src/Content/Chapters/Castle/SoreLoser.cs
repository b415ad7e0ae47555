namespace Pawnhollow.Content;

/// <summary>
/// The villain beside the field of his battle: he holds his wig while his king is in danger, and cheers when he has taken a piece.
/// </summary>
public sealed class SoreLoser : Component
{
    [Self] private readonly Fortress fortress = null!;
    [Child] private readonly Animator animator = null!;

    private int rivals;

    protected override void Started() => fortress.FinalBattle.Happened += Feel;

    protected override void Destroyed()
    {
        if (fortress.FinalBattle.Alive() is { } battle) battle.Happened -= Feel;
    }

    /// <summary>Shows how he feels. Play does not wait for him.</summary>
    private Task Feel(PlayMoment moment)
    {
        switch (moment)
        {
            case PlayMoment.Nears: Show("enter", "hum-villain"); break;
            case PlayMoment.Begins: rivals = 0; break;
            case PlayMoment.KingStands({ State: not KingState.Safe } king, _) when king.Piece.Team == fortress.FinalBattle.Settings.OtherTeam:
                Show("check", "stamp");
                break;
            case PlayMoment.Turn:
                var left = fortress.FinalBattle.GetSide(player: true).Count;
                if (left < rivals) Show("happy", "giggle");
                rivals = left;
                break;
            case PlayMoment.Won: Show("stamp", "sigh"); break;
        }
        return Task.CompletedTask;
    }

    private void Show(string clip, string sound)
    {
        _ = animator.Play(clip);
        Game.Sounds.PlayAt(Thing.WorldPosition, sound);
    }
}
