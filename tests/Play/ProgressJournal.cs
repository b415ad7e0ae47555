using System.Globalization;
using System.Text.RegularExpressions;

namespace Pawnhollow.Tests;

/// <summary>
/// Logs the player's progress frame by frame to a file beside the saves, and runs the game in real time. After the game was killed, the
/// log tells what must have been saved.
/// </summary>
public sealed partial class ProgressJournal : Component, IDisposable
{
    private readonly ChapterDriver child;
    private readonly StreamWriter file;
    private readonly long begin = Environment.TickCount64;
    private string before = "";
    private string chapter = "";

    public ProgressJournal(ChapterDriver child, string path)
    {
        this.child = child;
        file = new StreamWriter(path) { AutoFlush = true };
        Note();
    }

    /// <summary>Game time in milliseconds.</summary>
    private long Played => (long)(child.Game.Game.Clock.RealTime * 1000);

    /// <summary>Whether it is the player's turn. Changes during a move count only when the move has ended.</summary>
    private bool IsSettled => !child.HasLeftChapter && (child.CanMove || child.Battle is { PlayerTurn: true });

    /// <summary>
    /// All logged states, each with the seconds since it was replaced for certain. Uses the shorter of real time and game time, because a
    /// busy machine plays more slowly.
    /// </summary>
    public static IReadOnlyList<(string State, double Past)> Read(string path)
    {
        var now = Environment.TickCount64;
        var lines = File.ReadAllText(path).Split('\n')[..^1].Select(line => line.Split('\t')).ToArray();
        var end = Number(lines[^1][1]);
        var states = new List<(string, double)>();
        // Read backwards, because a state lasts until a later one is settled.
        var (past, since) = (0.0, 0.0);
        foreach (var line in lines.Reverse())
        {
            if (line[2].Length > 0) since = Math.Min(now - Number(line[0]), end - Number(line[1])) / 1000.0;
            if (line.Length < 4) continue;
            states.Insert(0, (line[3].Replace('\r', '\n'), past));
            past = since;
        }
        return states;
    }

    /// <summary>The state while a chapter is being loaded. Its position is saved already, but its objects are not.</summary>
    public static string StateOnEntry(string chapter, int visit) => $"visit {visit} of {chapter}";

    public void Dispose() => file.Dispose();

    protected override void LateUpdate()
    {
        var ahead = Played - (Environment.TickCount64 - begin);
        if (ahead > 0) Thread.Sleep((int)ahead);
        Note();
    }

    private void Note()
    {
        var state = FindState();
        var news = state == before ? "" : '\t' + state.Replace('\n', '\r');
        file.Write(string.Create(CultureInfo.InvariantCulture, $"{Environment.TickCount64}\t{Played}\t{(IsSettled ? "settled" : "")}{news}\n"));
        before = state;
    }

    /// <summary>Returns the state from which the game would continue now if it saved everything at once.</summary>
    private string FindState()
    {
        var scenes = child.Game.Game.Scenes;
        if (scenes.Find(nameof(ProfileContext))?.Services is not { } services || services.Get<WorldSystem>() is not { CurrentWorld: { } world } story)
            return before;
        var next = world.Chunks[story.CurrentWorldChunkIndex].Scene.ToString();
        if (scenes.Active is { } active && active.Name == next)
        {
            chapter = next;
            return ChapterDriver.SaveDataOf(active);
        }
        // The player has left for the title screen, not for another chapter.
        if (next == chapter) return before;
        var guid = $"{world}/{story.CurrentWorldChunkIndex}";
        var save = services.Get<ProfileStatusManager>().Status.Save;
        var earlier = save?.ContainsSaveEntity(guid) == true ? VisitsPattern.Match(save.GetSaveEntityData(guid)).Groups[1].Value : "0";
        return StateOnEntry(next, int.Parse(earlier, CultureInfo.InvariantCulture) + 1);
    }

    [GeneratedRegex("""
        "openCount","d":"([0-9]+)"
        """)]
    private static partial Regex VisitsPattern { get; }

    private static long Number(string text) => long.Parse(text, CultureInfo.InvariantCulture);
}
