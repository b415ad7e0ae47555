namespace Pawnhollow;

/// <summary>Plays what is heard in the clips of a scene with boards: where it happens, and steps as the ground under them sounds.</summary>
public sealed class BoardClipSounds(Game game) : IClipSoundPlayer
{
    private const string Step = "step";

    /// <summary>How far out of view something is still heard, in units.</summary>
    private const float Earshot = 1;

    /// <summary>Grounds that sound like another one.</summary>
    private static readonly Dictionary<string, string> Alike = new()
    {
        ["shallow"] = "water",
        ["pond"] = "water",
        ["path"] = "sand",
        ["ice-field"] = "stone",
        ["earth"] = "sand",
    };

    /// <summary>How many sounds take turns under one name, and which came last.</summary>
    private readonly Dictionary<string, (int Count, int Last)> turns = [];
    private readonly HashSet<string> heard = [];
    private long frame;

    public void Play(ClipSoundEvent sound, GameObject source)
    {
        if (game.Display.Camera?.Sees(source.WorldPosition, Earshot) == false || !IsNew(sound)) return;
        var name = sound.Method == Step ? GroundBelow(source) : sound.Method;
        if (name is not null) game.Sounds.PlayAt(source.WorldPosition, NextOf(name), sound.Volume);
    }

    /// <summary>Several who do the same at once are heard as one.</summary>
    private bool IsNew(ClipSoundEvent sound)
    {
        if (frame != game.Clock.Frame) heard.Clear();
        frame = game.Clock.Frame;
        return heard.Add(sound.Method);
    }

    /// <summary>"beach/sand" sounds like "sand".</summary>
    private static string? GroundBelow(GameObject source)
    {
        var cell = Cell.At(source.FindAbove<BoardPiece>()?.GameObject.WorldPosition ?? source.WorldPosition);
        var tile = source.Scene.All<BoardRenderer>().Select(board => board.GroundAt(cell)).FirstOrDefault(tile => tile is not null);
        return tile?.Name.Split('/')[^1] is { } ground ? Alike.GetValueOrDefault(ground, ground) : null;
    }

    private string NextOf(string name)
    {
        if (!turns.TryGetValue(name, out var turn))
            turn.Count = Enumerable.Range(1, 9).TakeWhile(number => game.Sounds.Find($"{name}-{number}") is not null).Count();
        if (turn.Count == 0) return name;
        turn.Last = turn.Last % turn.Count + 1;
        turns[name] = turn;
        return $"{name}-{turn.Last}";
    }
}
