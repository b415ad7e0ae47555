namespace Pawnhollow.Content;

/// <summary>
/// Lets friends watch a fight from the grass. The king who waits at the other end holds his belly: this pawn is going to fight? With each of its
/// steps it gets quieter, until it stands there as another piece.
/// </summary>
public sealed class Audience : Component
{
    private const int Voices = 4;

    /// <summary>In seconds, from one who cheers to the next.</summary>
    private const double BetweenCheers = 0.1;

    /// <summary>So loud they cheer: it is the fight that one listens to.</summary>
    private const float Softness = 0.5f;

    private int steps;

    /// <summary>The fight that they watch.</summary>
    public BattleRuler? Fight { get; set; }

    protected override void OnStarted()
    {
        foreach (var animator in GameObject.AllBelow<Animator>()) animator.Volume = Softness;
        if (Fight is not { } fight) return;
        fight.Published += moment =>
        {
            switch (moment)
            {
                case PlayEvent.BattleStarted:
                    steps = 0;
                    Laugh(fight, true);
                    break;
                case PlayEvent.MoveStarted(var piece, _) when piece.Team == fight.Settings.PlayerTeam:
                    _ = Run(() => Murmur(piece));
                    break;
                case PlayEvent.BattleWon:
                    Laugh(fight, false);
                    _ = Run(() => Cheer(after: "won"));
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

    private async Task Murmur(BoardPiece piece)
    {
        if (piece.PieceName != "p")
        {
            await Cheer(after: "move");
            return;
        }
        steps++;
        var (voice, volume) = ($"bip-{Math.Min(steps, Voices)}", Math.Max(0.2f, 1 - 0.3f * steps));
        await Listen("move");
        Game.Sounds.PlayAt(GameObject.WorldPosition, voice, volume);
    }

    /// <summary>One after the other, as soon as they have heard a sound of the fight to its end.</summary>
    private async Task Cheer(string after)
    {
        await Listen(after);
        Game.Sounds.PlayAt(GameObject.WorldPosition, "giggle", Softness);
        foreach (var animator in GameObject.AllBelow<Animator>())
        {
            await Seconds(BetweenCheers);
            _ = animator.Play("Cheer");
        }
    }

    private ValueTask Listen(string sound) => Seconds(Game.Content.Get<Sound>("effects/" + sound).Length);
}
