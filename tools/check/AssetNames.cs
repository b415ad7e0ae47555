using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;
using Pawnhollow.Content;
using Pawnhollow.Engine;

namespace Pawnhollow.Check;

/// <summary>
/// Finds the names of pictures, sounds and texts that the game uses. Every string in the code, the catalogue or a scene object counts if it
/// has the form of such a name.
/// </summary>
internal sealed partial class AssetNames
{
    private const int MaxDepth = 5;

    private readonly Game game;
    private readonly HashSet<string> texts;
    private readonly HashSet<string> sections;
    private readonly HashSet<string> folders;
    private readonly HashSet<string> entries;

    public AssetNames(Game game, IEnumerable<string> texts)
    {
        this.game = game;
        this.texts = [.. texts];
        sections = [.. this.texts.Select(key => key.Split('.')[0])];
        var assets = Directory.GetDirectories(PathOf("art")).Concat(Directory.GetDirectories(PathOf("sounds")));
        folders = [.. assets.Select(path => Path.GetFileName(path))];
        entries = [.. game.Content.Entries.Select(entry => entry.Name)];
    }

    /// <summary>Returns the names in string literals, each with its assembly.</summary>
    public IEnumerable<(string User, string Name)> FindInCode() => GameAssemblies()
        .SelectMany(assembly => ReferencedNames.Literals(assembly).Select(name => (User: assembly.GetName().Name!, Name: name)))
        .Where(use => IsName(use.Name)).Distinct();

    /// <summary>Returns the names in the catalogue, each with the entry that uses it.</summary>
    public IEnumerable<(string User, string Name)> FindInCatalogue() => game.Content.Entries
        .SelectMany(entry => FindIn(Make(entry.Value)).Select(name => ($"{entry.Kind.Name} {entry.Name}", name)));

    /// <summary>Returns the names in the properties of an object and in the settings that it holds.</summary>
    public IEnumerable<string> FindIn(object? thing) => thing is null ? [] : StringsOfProperties(thing, MaxDepth, []).Where(IsName).Distinct();

    public bool IsKnown(string name)
    {
        if (texts.Contains(name) || entries.Contains(name) || game.Content.Has<Picture>(name) || game.Content.Has<Sound>(name)) return true;
        // A control has a picture for each of its states.
        if (game.Content.Has<Picture>(name + "-rest")) return true;
        // The name of a folder, or of a file that the catalogue does not list, such as animation clips and colours.
        var path = PathOf("art", name);
        return Directory.Exists(path) || Directory.GetFiles(Path.GetDirectoryName(path)!, Path.GetFileName(path) + ".*").Length > 0;
    }

    private bool IsName(string text) => AssetPath().IsMatch(text) && folders.Contains(text.Split('/')[0])
        || Key().IsMatch(text) && sections.Contains(text.Split('.')[0]);

    private static IEnumerable<Assembly> GameAssemblies()
    {
        var content = typeof(AllContent).Assembly;
        return content.GetReferencedAssemblies().Where(name => name.Name!.StartsWith("Pawnhollow")).Select(Assembly.Load).Append(content);
    }

    /// <summary>
    /// Returns all strings in the properties of an object and of the objects that it holds. Skips types of other libraries and objects with
    /// a life cycle of their own.
    /// </summary>
    private static IEnumerable<string> StringsOfProperties(object thing, int depth, HashSet<object> seen) => thing.GetType()
        .GetProperties(BindingFlags.Public | BindingFlags.Instance)
        .Where(property => property.GetIndexParameters().Length == 0 && !property.PropertyType.IsByRefLike)
        .SelectMany(property => StringsIn(Read(property, thing), depth - 1, seen));

    private static IEnumerable<string> StringsIn(object? value, int depth, HashSet<object> seen)
    {
        if (value is string text) return [text];
        if (value is null or ValueType or Delegate or IDestroyable or Game or Container || depth == 0 || !seen.Add(value)) return [];
        if (value is IEnumerable list) return list.Cast<object?>().ToArray().SelectMany(item => StringsIn(item, depth - 1, seen));
        return value.GetType().Namespace?.StartsWith("Pawnhollow") == true ? StringsOfProperties(value, depth, seen) : [];
    }

    /// <summary>
    /// Returns null if the object can't be created. For scenes, <see cref="ContentCheck.CheckScenes"/> reports the error.
    /// </summary>
    private static object? Make(Lazy<object> entry)
    {
        try
        {
            return entry.Value;
        }
        catch (Exception)
        {
            return null;
        }
    }

    private static object? Read(PropertyInfo property, object owner)
    {
        try
        {
            return property.GetValue(owner);
        }
        catch (TargetInvocationException)
        {
            // Some properties throw unless the object is in a scene.
            return null;
        }
    }

    private string PathOf(params string[] parts) => Path.Combine([game.Settings.AssetsFolder, .. parts]);

    [GeneratedRegex("^[a-z]+(/[a-z]([a-z0-9-]*[a-z0-9])?)+(#[a-z0-9-]*[a-z0-9])?(@[a-z-]*[a-z])?$")]
    private static partial Regex AssetPath();

    [GeneratedRegex(@"^[A-Z][A-Za-z]+(\.[A-Z][A-Za-z0-9]+)+$")]
    private static partial Regex Key();
}
