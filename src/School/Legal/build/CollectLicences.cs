/*
 * Collects the licence texts of shipped packages during a build. Execute reads the nuspec of each
 * package and prefers the licence files in the package's own folder. Only without them does it
 * call FindText, which tries TextFolder and then borrows from the other packages. Notice files are
 * appended either way. A package without any text makes the task fail, but the rest are still
 * processed, so one build reports them all.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Xml.Linq;
using Microsoft.Build.Framework;
using Microsoft.Build.Utilities;

/// <summary>Build task that writes a file with authors and licence for each package that ships.</summary>
public sealed class CollectLicences : Task
{
    private const string MitBegins = "Permission is hereby granted";
    private const string ApacheEnds = "END OF TERMS AND CONDITIONS";

    /// <summary>Folders of the packages.</summary>
    [Required]
    public ITaskItem[] Packages { get; set; }

    /// <summary>Folder with licence texts that no package contains.</summary>
    [Required]
    public string TextFolder { get; set; }

    /// <summary>
    /// The task owns this folder: a file directly in it that the current run did not write is
    /// deleted.
    /// </summary>
    [Required]
    public string OutputFolder { get; set; }

    public override bool Execute()
    {
        var folders = Packages.Select(package => package.ItemSpec).Distinct(StringComparer.OrdinalIgnoreCase).ToArray();
        foreach (var missing in folders.Where(folder => !Directory.Exists(folder)))
            Log.LogError("The package folder {0} does not exist, so its licence can't be read.", missing);
        if (Log.HasLoggedErrors) return false;
        Directory.CreateDirectory(OutputFolder);
        var written = new HashSet<string>();
        foreach (var folder in folders)
        {
            // Single throws unless the folder has exactly one nuspec. Read compares local names,
            // because the XML namespace differs between nuspec files.
            var about = XDocument.Load(Directory.GetFiles(folder, "*.nuspec").Single()).Root.Elements().First();
            string Read(string name) => (string)about.Elements().FirstOrDefault(element => element.Name.LocalName == name) ?? "";
            var (id, licence) = (Read("id"), Read("license"));
            var own = TextsOf(folder, "licen").ToArray();
            var text = own.Length > 0 ? string.Join("\n\n", own) : FindText(licence, folders);
            if (text == null)
            {
                Log.LogError("The package {0} has the licence \"{1}\", but neither a package nor a file in {2} contains its text.", id, licence, TextFolder);
                continue;
            }
            // A borrowed text may lack the names of this package's makers, so they go above it.
            var makers = own.Length > 0 ? "" : string.Join("\n", new[] { Read("authors"), Read("copyright") }.Where(line => line != "")) + "\n\n";
            var file = Path.Combine(OutputFolder, id + ".txt");
            written.Add(file);
            File.WriteAllText(file, string.Join("\n\n", new[] { makers + text }.Concat(TextsOf(folder, "notice"))).Replace("\r", "").Trim() + "\n\n");
        }
        // Delete the files of packages that no longer ship.
        foreach (var file in Directory.GetFiles(OutputFolder).Where(file => !written.Contains(file))) File.Delete(file);
        return !Log.HasLoggedErrors;
    }

    /// <summary>
    /// "licen" matches both LICENSE and LICENCE, in any case. Subfolders are not searched.
    /// </summary>
    private static IEnumerable<string> TextsOf(string folder, string name) =>
        Directory.GetFiles(folder).Where(file => Path.GetFileName(file).IndexOf(name, StringComparison.OrdinalIgnoreCase) >= 0).Select(File.ReadAllText);

    /// <summary>Finds the text of a licence: in <see cref="TextFolder"/>, else in another package with the same licence.</summary>
    private string FindText(string licence, string[] folders)
    {
        var own = Path.Combine(TextFolder, licence + ".txt");
        if (File.Exists(own)) return File.ReadAllText(own);
        var texts = folders.SelectMany(folder => TextsOf(folder, "licen").Concat(TextsOf(folder, "notice")));
        switch (licence)
        {
            case "MIT":
                return texts.Where(text => text.Length < 2000 && text.Contains(MitBegins))
                    .Select(text => text.Substring(text.IndexOf(MitBegins, StringComparison.Ordinal)))
                    .FirstOrDefault();
            case "Apache-2.0":
                return texts.Where(text => text.Contains(ApacheEnds)).Select(text =>
                {
                    var end = text.IndexOf(ApacheEnds, StringComparison.Ordinal) + ApacheEnds.Length;
                    // Searches backwards from the end mark for the nearest heading, so anything
                    // before the licence is dropped. With the heading at 50 and end at 10000,
                    // characters 50 to 9999 remain.
                    return text.Substring(0, end).Substring(text.LastIndexOf("Apache License", end, StringComparison.Ordinal));
                }).FirstOrDefault();
            default:
                return null;
        }
    }
}
