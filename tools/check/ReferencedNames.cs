using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;

namespace Pawnhollow.Check;

/// <summary>
/// Collects all names that a program or its shipped files can use. Code may build a name from a known start and end with a variable part
/// between them, such as "Numbers." and a digit.
/// </summary>
internal sealed partial class ReferencedNames
{
    /// <summary>Characters at which a name can be split.</summary>
    private const string Separators = "._-/";

    private readonly HashSet<string> parts = [];

    /// <param name="program">The main assembly. The game's assemblies that it references are included.</param>
    /// <param name="assets">Folder of the shipped assets.</param>
    public ReferencedNames(Assembly program, string assets)
    {
        foreach (var assembly in AssembliesOf(program))
        {
            // A reference to a part of a drawing needs the whole file.
            foreach (var text in Literals(assembly)) parts.UnionWith([text, text.Split('#')[0]]);
            foreach (var type in assembly.GetTypes())
            {
                parts.Add(type.Name);
                if (type.IsEnum) parts.UnionWith(type.GetEnumNames());
            }
        }
        foreach (var file in Directory.EnumerateFiles(assets, "*", SearchOption.AllDirectories))
        {
            if (Path.GetExtension(file) is ".tmx" or ".json") parts.UnionWith(Quoted().Matches(File.ReadAllText(file)).Select(match => match.Groups[1].Value));
        }
    }

    public bool Has(string name)
    {
        if (parts.Contains(name)) return true;
        var splits = Enumerable.Range(1, name.Length - 1).Where(i => Separators.Contains(name[i - 1]) || Separators.Contains(name[i])).ToArray();
        var begins = splits.Where(i => parts.Contains(name[..i])).ToArray();
        return begins.Length > 0 && splits.Any(i => i >= begins[0] && parts.Contains(name[i..]));
    }

    /// <summary>Returns all string literals in a compiled assembly.</summary>
    public static IEnumerable<string> Literals(Assembly assembly)
    {
        using var file = new PEReader(File.OpenRead(assembly.Location));
        var reader = file.GetMetadataReader();
        for (var handle = MetadataTokens.UserStringHandle(1); !handle.IsNil; handle = reader.GetNextHandle(handle))
            yield return reader.GetUserString(handle);
    }

    private static HashSet<Assembly> AssembliesOf(Assembly program)
    {
        HashSet<Assembly> assemblies = [];
        Visit(program);
        return assemblies;

        void Visit(Assembly assembly)
        {
            if (!assemblies.Add(assembly)) return;
            foreach (var name in assembly.GetReferencedAssemblies())
            {
                if (name.Name!.StartsWith("Pawnhollow.")) Visit(Assembly.Load(name));
            }
        }
    }

    [GeneratedRegex("\"([^\"]*)\"")]
    private static partial Regex Quoted();
}
