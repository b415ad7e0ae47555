namespace Pawnhollow;

/// <summary>Plays the sounds of animation clips at the position of their object. The sound of a step depends on the ground.</summary>
public sealed class BoardClipSounds(Game game) : IClipSoundPlayer
{
    private const string Step = "step";

    /// <summary>Objects up to this far outside the view can be heard, in units.</summary>
    private const float Earshot = 1;

    /// <summary>Maps grounds to others with the same sound.</summary>
    private static readonly Dictionary<string, string> SameSound = new()
    {
        ["shallow"] = "water",
        ["pond"] = "water",
        ["path"] = "sand",
        ["ice-field"] = "stone",
        ["earth"] = "sand",
    };

    /// <summary>Number of variants of each sound, and the last one played. They are played in turn.</summary>
    private readonly Dictionary<string, (int Count, int Last)> variants = [];
    private readonly HashSet<string> heard = [];
    private long frame;

    public void Play(ClipSoundEvent sound, GameObject source)
    {
        if (game.Display.Camera?.Sees(source.WorldPosition, Earshot) == false || !IsNew(sound)) return;
        var name = sound.Method == Step ? FindGroundSound(source) : sound.Method;
        if (name is not null) game.Sounds.PlayAt(source.WorldPosition, NextOf(name), sound.Volume);
    }

    /// <summary>Returns false if the same sound was requested in this frame already.</summary>
    private bool IsNew(ClipSoundEvent sound)
    {
        if (frame != game.Clock.Frame) heard.Clear();
        frame = game.Clock.Frame;
        return heard.Add(sound.Method);
    }

    /// <summary>Returns the sound of the ground below an object: "sand" for the tile "beach/sand".</summary>
    private static string? FindGroundSound(GameObject source)
    {
        var cell = Cell.At(source.FindAbove<BoardPiece>()?.GameObject.WorldPosition ?? source.WorldPosition);
        var tile = source.Scene.All<BoardRenderer>().Select(board => board.GroundAt(cell)).FirstOrDefault(tile => tile is not null);
        return tile?.Name.Split('/')[^1] is { } ground ? SameSound.GetValueOrDefault(ground, ground) : null;
    }

    private string NextOf(string name)
    {
        if (!variants.TryGetValue(name, out var turn))
            turn.Count = Enumerable.Range(1, 9).TakeWhile(number => game.Sounds.Find($"{name}-{number}") is not null).Count();
        if (turn.Count == 0) return name;
        turn.Last = turn.Last % turn.Count + 1;
        variants[name] = turn;
        return $"{name}-{turn.Last}";
    }
}
