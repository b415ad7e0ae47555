using System.ComponentModel;
using System.Diagnostics;

namespace Pawnhollow.Family;

/// <summary>
/// Finds the publisher's games on this computer. Each installer registers its program in a file in the folder of the shared accounts;
/// a game counts as installed while that program exists.
/// </summary>
public sealed class FamilyPrograms(Log log, SharedLoginSettings? settings = null)
{
    public const string FileName = "games.json";

    /// <summary>Starts a program on this system. Returns true if it runs.</summary>
    public Func<ProcessStartInfo, bool> Starter { get; set; } = static start =>
    {
        using var process = Process.Start(start);
        return process is not null;
    };

    /// <summary>Returns the program of a game, or null if the game is not installed.</summary>
    public FamilyProgram? Find(AppItem app) =>
        ReadAll().GetValueOrDefault(app.AppInstalledComparisonString) is { } known && File.Exists(known.Program) ? known : null;

    /// <summary>Starts a game with a link, in a window of its own. Returns false if that fails.</summary>
    public bool Open(FamilyProgram program, string link)
    {
        try
        {
            // Don't use a shell: it would interpret characters of the link.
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
            return File.Exists(path) ? FieldJsonSerializer.Untyped.Deserialize<Dictionary<string, FamilyProgram>>(File.ReadAllText(path)) ?? [] : [];
        }
        catch (Exception exception) when (exception is UnreadableDataException or IOException or UnauthorizedAccessException)
        {
            log.Warn($"Could not read the installed games from {path}, so none is offered: {exception.Message}");
            return [];
        }
    }
}
