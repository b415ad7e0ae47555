namespace Pawnhollow.Content;

/// <summary>
/// Lets friends watch a fight from the grass. The king who waits at the other end holds his belly: this pawn is going to fight? With each of its
/// steps it gets quieter, until it stands there as another piece.
/// </summary>
public sealed class Audience : Component
{
    private const int Voices = 4;

    private int steps;

    /// <summary>The fight that they watch.</summary>
    public BattleRuler? Fight { get; set; }

    protected override void Started()
    {
        if (Fight is not { } fight) return;
        fight.Happened += moment =>
        {
            switch (moment)
            {
                case PlayMoment.Begins:
                    steps = 0;
                    Laugh(fight, true);
                    break;
                case PlayMoment.SetsOff(var piece, _) when piece.Team == fight.Settings.PlayerTeam:
                    Murmur(piece);
                    break;
                case PlayMoment.Won:
                    Laugh(fight, false);
                    Cheer();
                    break;
            }
            return Task.CompletedTask;
        };
    }

    /// <summary>Only a king who meets a pawn laughs.</summary>
    private static void Laugh(BattleRuler fight, bool laughs)
    {
        foreach (var rival in fight.GetSide(player: false).Where(piece => piece.PieceName == "k" && piece.Mood is Mood.Calm or Mood.Happy))
            rival.Mood = laughs ? Mood.Happy : Mood.Calm;
    }

    private void Murmur(BoardPiece piece)
    {
        if (piece.PieceName != "p")
        {
            Cheer();
            return;
        }
        steps++;
        Game.Sounds.PlayAt(Thing.WorldPosition, $"bip-{Math.Min(steps, Voices)}", Math.Max(0.2f, 1 - 0.3f * steps));
    }

    private void Cheer()
    {
        Game.Sounds.PlayAt(Thing.WorldPosition, "giggle");
        foreach (var animator in Thing.AllBelow<Animator>()) _ = animator.Play("Cheer");
    }
}
