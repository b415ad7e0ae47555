using System.ComponentModel;
using System.Diagnostics;

namespace Pawnhollow.Family;

/// <summary>
/// Knows which games of the family are on this computer. Each one's installer names its program in a file beside the accounts that they
/// share; a game is here as long as that program is.
/// </summary>
public sealed class FamilyPrograms(Log log, SharedLoginSettings? settings = null)
{
    public const string FileName = "games.json";

    /// <summary>How this system starts a program; true when it runs.</summary>
    public Func<ProcessStartInfo, bool> Starter { get; set; } = static start =>
    {
        using var process = Process.Start(start);
        return process is not null;
    };

    /// <summary>The program of a game; null when the game is not here.</summary>
    public FamilyProgram? Find(AppItem app) =>
        ReadAll().GetValueOrDefault(app.AppInstalledComparisonString) is { } known && File.Exists(known.Program) ? known : null;

    /// <summary>Opens a link in the game that it belongs to, which gets a window of its own.</summary>
    public bool Open(FamilyProgram program, string link)
    {
        try
        {
            // No shell ever sees the link.
            return Starter(new ProcessStartInfo(program.Program, [.. program.Arguments?.OfType<string>() ?? [], link]) { UseShellExecute = false });
        }
        catch (Exception exception) when (exception is Win32Exception or InvalidOperationException or ArgumentException or IOException)
        {
            log.Warn($"{program.Program} could not be started: {exception.Message}");
            return false;
        }
    }

    private Dictionary<string, FamilyProgram> ReadAll()
    {
        if (settings is null) return [];
        var path = Path.Combine(settings.Folder, FileName);
        try
        {
            return File.Exists(path) ? FieldJsonSerializer.Plain.Deserialize<Dictionary<string, FamilyProgram>>(File.ReadAllText(path)) ?? [] : [];
        }
        catch (Exception exception) when (exception is UnreadableDataException or IOException or UnauthorizedAccessException)
        {
            log.Warn($"{path} does not tell which games are here: {exception.Message}");
            return [];
        }
    }
}
