using System.Globalization;

namespace Pawnhollow.Tests;

/// <summary>
/// Logs the player's progress frame by frame to a file beside the saves, and runs the game in real time. After the game was killed, the
/// log tells what must have been saved.
/// </summary>
public sealed class ProgressJournal : Component, IDisposable
{
    private readonly ChapterDriver child;
    private readonly StreamWriter file;
    private readonly long begin = Environment.TickCount64;
    private string before = "";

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

    public void Dispose() => file.Dispose();

    protected override void LateUpdate()
    {
        var ahead = Played - (Environment.TickCount64 - begin);
        if (ahead > 0) Thread.Sleep((int)ahead);
        Note();
    }

    private void Note()
    {
        // The next chapter is saved as soon as it is active, before the driver continues there.
        var state = child.Game.Game.Scenes.Active is { } scene && ChapterTestData.All.ContainsKey(scene.Name) ? ChapterDriver.SaveDataOf(scene) : before;
        var news = state == before ? "" : '\t' + state.Replace('\n', '\r');
        file.Write(string.Create(CultureInfo.InvariantCulture, $"{Environment.TickCount64}\t{Played}\t{(IsSettled ? "settled" : "")}{news}\n"));
        before = state;
    }

    private static long Number(string text) => long.Parse(text, CultureInfo.InvariantCulture);
}
