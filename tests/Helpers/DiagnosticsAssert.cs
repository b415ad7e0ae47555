using System.IO.Compression;
using System.Text.RegularExpressions;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Checks the diagnostic reports that a device would send to the developers.</summary>
public static class DiagnosticsAssert
{
    /// <summary>Fails if a report contains the name of a child who plays on this device, or has left it.</summary>
    public static void ExpectNoNames(Container services)
    {
        if (services.Find<IDiagnosticReportBuilder>() is not { } builder) return;
        var texts = builder.GetMetadata().ToDictionary(fact => fact.Key, fact => fact.Value);
        using (var archive = new ZipArchive(new MemoryStream(builder.GetData().Archive)))
        {
            foreach (var entry in archive.Entries) texts[entry.FullName] = new StreamReader(entry.Open()).ReadToEnd();
        }
        if (services.Has<DataPersistenceDumper>()) texts["tester"] = services.Create<OptionManager>().WriteReport();
        var names = services.Get<IProfileManager>().Concat(services.Find<ProfileArchive>()?.All ?? []).Select(child => child.Nickname);
        Assert.Empty(from name in names.Distinct()
                     from text in texts
                     where name.Length > 1 && Regex.IsMatch(text.Value, $@"(?<![\w-]){Regex.Escape(name)}(?![\w-])")
                     select $"{text.Key} names {name}");
    }
}
