using System.Text;
using Pawnhollow.Core;

namespace Pawnhollow.Framework;

/// <summary>
/// Shows the end of the log with the newest lines at the bottom, for testers who can't open the log file. It reads that file itself, so it
/// also shows errors from before the console was opened.
/// </summary>
public sealed class LogConsole : Element
{
    private const int MaxBytes = 12_000;
    private const double PollInterval = 0.5;

    private readonly Label lines = new(fontSize: 16) { UsesTextFont = true, Align = TextAlign.Left };
    private readonly ScrollArea area;
    private long lastLength = -1;

    [Inject] private readonly FileLogger file = null!;

    public LogConsole() : base("Log") => Add(area = new ScrollArea(lines) { IsOnPaper = true });

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _ = Run(async () =>
        {
            while (true)
            {
                Read();
                await RealSeconds(PollInterval);
            }
        });
    }

    private void Read()
    {
        try
        {
            using var stream = new FileStream(file.FilePath, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            if (stream.Length == lastLength) return;
            lastLength = stream.Length;
            stream.Seek(-Math.Min(lastLength, MaxBytes), SeekOrigin.End);
            using var reader = new StreamReader(stream, Encoding.UTF8);
            lines.Text = reader.ReadToEnd().ReplaceLineEndings("\n").Replace("\n\n", "\n").TrimEnd();
            area.LayoutNow();
            area.Position = 0;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            lines.Text = $"{file.FilePath} can't be read: {exception.Message}";
        }
    }
}
