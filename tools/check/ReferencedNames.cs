using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;

namespace Pawnhollow.Check;

/// <summary>
/// All names for which the code of a program or the files that ship with it can ask. A name may be put together from a beginning, an end and
/// something between them that only the game knows, such as "Numbers." and a digit.
/// </summary>
internal sealed partial class ReferencedNames
{
    /// <summary>Where a name can be taken apart.</summary>
    private const string Joints = "._-/";

    private readonly HashSet<string> parts = [];

    /// <param name="program">With all rooms that it uses.</param>
    /// <param name="assets">The folder of what ships.</param>
    public ReferencedNames(Assembly program, string assets)
    {
        foreach (var room in RoomsOf(program))
        {
            // A part of a drawing needs the whole file.
            foreach (var text in Literals(room)) parts.UnionWith([text, text.Split('#')[0]]);
            foreach (var type in room.GetTypes())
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
        var joints = Enumerable.Range(1, name.Length - 1).Where(i => Joints.Contains(name[i - 1]) || Joints.Contains(name[i])).ToArray();
        var begins = joints.Where(i => parts.Contains(name[..i])).ToArray();
        return begins.Length > 0 && joints.Any(i => i >= begins[0] && parts.Contains(name[i..]));
    }

    /// <summary>All texts between quotes in a compiled room.</summary>
    public static IEnumerable<string> Literals(Assembly room)
    {
        using var file = new PEReader(File.OpenRead(room.Location));
        var reader = file.GetMetadataReader();
        for (var handle = MetadataTokens.UserStringHandle(1); !handle.IsNil; handle = reader.GetNextHandle(handle))
            yield return reader.GetUserString(handle);
    }

    private static HashSet<Assembly> RoomsOf(Assembly program)
    {
        HashSet<Assembly> rooms = [];
        Visit(program);
        return rooms;

        void Visit(Assembly room)
        {
            if (!rooms.Add(room)) return;
            foreach (var name in room.GetReferencedAssemblies())
            {
                if (name.Name!.StartsWith("Pawnhollow.")) Visit(Assembly.Load(name));
            }
        }
    }

    [GeneratedRegex("\"([^\"]*)\"")]
    private static partial Regex Quoted();
}
