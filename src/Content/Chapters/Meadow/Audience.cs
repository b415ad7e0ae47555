namespace Pawnhollow.Content;

/// <summary>
/// Creatures in the grass that watch a battle. The opponent's king laughs at the pawn that has come to fight, and the audience gets quieter
/// with each of its steps, until the pawn is promoted.
/// </summary>
public sealed class Audience : Component
{
    private const int Voices = 4;

    /// <summary>Seconds from one cheering creature to the next.</summary>
    private const double CheerDelay = 0.1;

    /// <summary>Volume of the audience, lower than that of the battle.</summary>
    private const float Softness = 0.5f;

    private int steps;

    public BattleRuler? Battle { get; set; }

    protected override void OnStarted()
    {
        foreach (var animator in GameObject.AllBelow<Animator>()) animator.Volume = Softness;
        if (Battle is not { } fight) return;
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

    /// <summary>Lets the king of the opponent laugh or calm down. A king in any other mood, such as in check, stays as it is.</summary>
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
        await WaitForSound("move");
        Game.Sounds.PlayAt(GameObject.WorldPosition, voice, volume);
    }

    /// <summary>Lets the creatures cheer one after the other, as soon as this sound of the battle has ended.</summary>
    private async Task Cheer(string after)
    {
        await WaitForSound(after);
        Game.Sounds.PlayAt(GameObject.WorldPosition, "giggle", Softness);
        foreach (var animator in GameObject.AllBelow<Animator>())
        {
            await Seconds(CheerDelay);
            _ = animator.Play("Cheer");
        }
    }

    private ValueTask WaitForSound(string sound) => Seconds(Game.Content.Get<Sound>("effects/" + sound).Length);
}
