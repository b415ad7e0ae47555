namespace Pawnhollow;

/// <summary>Plays what is heard in the clips of a scene with boards: where it happens, and steps as the ground under them sounds.</summary>
public sealed class BoardClipSounds(Game game) : IClipSounds
{
    private const string Step = "step";

    /// <summary>How many sounds take turns under one name, and which came last.</summary>
    private readonly Dictionary<string, (int Count, int Last)> turns = [];

    public void Play(ClipSound sound, Thing source)
    {
        var name = sound.Method == Step ? GroundBelow(source) : sound.Method;
        if (name is not null) game.Sounds.PlayAt(source.WorldPosition, NextOf(name), sound.Volume);
    }

    /// <summary>"beach/sand" sounds like "sand".</summary>
    private static string? GroundBelow(Thing source)
    {
        var cell = Cell.At(source.FindAbove<BoardPiece>()?.Thing.WorldPosition ?? source.WorldPosition);
        return source.Scene.All<BoardRenderer>().Select(board => board.GroundAt(cell)).FirstOrDefault(tile => tile is not null)?.Name.Split('/')[^1];
    }

    private string NextOf(string name)
    {
        if (!turns.TryGetValue(name, out var turn)) turn = (Enumerable.Range(1, 9).TakeWhile(number => game.Sounds.Find($"{name}-{number}") is not null).Count(), 0);
        if (turn.Count == 0) return name;
        turn.Last = turn.Last % turn.Count + 1;
        turns[name] = turn;
        return $"{name}-{turn.Last}";
    }
}
