using System.Globalization;

namespace Pawnhollow.Tests;

/// <summary>
/// Writes down what a child has achieved, frame by frame, in a file beside the saves, and lets the game run as fast as a clock on the
/// wall. Whoever kills the game reads there what must be left of it.
/// </summary>
public sealed class Ledger : Component, IDisposable
{
    private readonly ChapterPlayer child;
    private readonly StreamWriter file;
    private readonly long begin = Environment.TickCount64;
    private string before = "";

    public Ledger(ChapterPlayer child, string path)
    {
        this.child = child;
        file = new StreamWriter(path) { AutoFlush = true };
        Note();
    }

    /// <summary>In milliseconds of the game.</summary>
    private long Played => (long)(child.Game.Game.Clock.RealTime * 1000);

    /// <summary>All that may have been saved: the last state that is older than so many seconds, and those after it.</summary>
    public static IReadOnlyList<string> Read(string path, double seconds)
    {
        var now = Environment.TickCount64;
        var lines = File.ReadAllText(path).Split('\n')[..^1].Select(line => line.Split('\t')).ToArray();
        var end = Number(lines[^1][1]);
        // A busy machine plays more slowly.
        var isOld = lines.Select(line => now - Number(line[0]) > seconds * 1000 && end - Number(line[1]) > seconds * 1000).ToArray();
        var states = lines.Zip(isOld).Where(line => line.First.Length > 2).ToArray();
        var first = Math.Max(Array.FindLastIndex(states, state => state.Second), 0);
        return [.. states[first..].Select(state => state.First[2].Replace('\r', '\n'))];
    }

    public void Dispose() => file.Dispose();

    protected override void LateStep()
    {
        var ahead = Played - (Environment.TickCount64 - begin);
        if (ahead > 0) Thread.Sleep((int)ahead);
        Note();
    }

    private void Note()
    {
        var state = child.IsAway ? before : child.Everything;
        var news = state == before ? "" : '\t' + state.Replace('\n', '\r');
        file.Write(string.Create(CultureInfo.InvariantCulture, $"{Environment.TickCount64}\t{Played}{news}\n"));
        before = state;
    }

    private static long Number(string text) => long.Parse(text, CultureInfo.InvariantCulture);
}
