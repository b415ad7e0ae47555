using System.Diagnostics;
using System.Runtime.CompilerServices;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>
/// Starts this test program a second time. That process only saves progress as fast as it can until it is killed, and prints the number of
/// each save that it considers safe.
/// </summary>
internal static class SavingProcess
{
    public const int Entities = 300;

    private const string Folder = "PAWNHOLLOW_SAVES_TO";

    public static Process Start(string folder) => Process.Start(new ProcessStartInfo(ChildProcess.PathOf("Core.Tests"))
    {
        RedirectStandardInput = true,
        RedirectStandardOutput = true,
        Environment = { [Folder] = folder },
    })!;

    public static FileBaseDataStorage Storage(DataFolder folder, Log log) =>
        new(new ObjectFileStorer(new FieldJsonSerializer(new StoredTypes().Add<Save>()), folder, "data/profile_1.json", log), log);

    /// <summary>Runs before the tests. In the second process, the tests never start.</summary>
    [ModuleInitializer]
    internal static void Run()
    {
        if (Environment.GetEnvironmentVariable(Folder) is not { } path) return;
        ChildProcess.ExitWithParent();
        var log = new Log();
        using var folder = new DataFolder(path, log);
        var storage = Storage(folder, log);
        var save = new Save();
        storage.Set("Save", save);
        for (var number = 1; ; number++)
        {
            for (var i = 0; i < Entities; i++) save.SetSaveEntityData($"beach/{i}", $"{number} {new string('x', number % 50)}");
            // Each save is queued for the background. Every third one is also written at once, and only that one is reported as safe.
            storage.SaveSoon();
            if (number % 3 != 0) continue;
            storage.Save();
            Console.WriteLine(number);
        }
    }
}
