using System.Collections;
using System.Runtime.CompilerServices;
using Newtonsoft.Json.Serialization;

namespace Pawnhollow.Core;

/// <summary>
/// Reads and writes a list whose elements have different types with a common base type or interface. Elements of unknown types, written by
/// a newer version, are kept with the owner of the list and written back at their index.
/// </summary>
internal sealed class PolymorphicListProvider(
    StoredMember member, ConditionalWeakTable<object, Dictionary<string, List<(int Place, object Entry)>>> unknownEntries) : IValueProvider
{
    private readonly Type elementType = ElementTypeOf(member);

    public object? GetValue(object target)
    {
        if (member.Get(target) is not IEnumerable list) return null;
        var all = list.Cast<object?>().ToList();
        if (!unknownEntries.TryGetValue(target, out var members) || !members.TryGetValue(member.Name, out var unknown)) return all;
        foreach (var (place, entry) in unknown) all.Insert(Math.Min(place, all.Count), entry);
        return all;
    }

    public void SetValue(object target, object? value)
    {
        if (value is not List<object?> all)
        {
            member.Set(target, null);
            return;
        }
        var unknown = all.Index().Where(entry => entry.Item is not null && !elementType.IsInstanceOfType(entry.Item)).ToList();
        unknownEntries.GetOrCreateValue(target)[member.Name] = [.. unknown.Select(entry => (entry.Index, entry.Item!))];
        var known = all.Where(entry => entry is null || elementType.IsInstanceOfType(entry)).ToArray();
        var array = Array.CreateInstance(elementType, known.Length);
        known.CopyTo(array, 0);
        member.Set(target, member.Type.IsArray ? array : Activator.CreateInstance(typeof(List<>).MakeGenericType(elementType), array));
    }

    private static Type ElementTypeOf(StoredMember member)
    {
        var elementType = member.Type.IsArray ? member.Type.GetElementType()! : member.Type.GenericTypeArguments.FirstOrDefault();
        return elementType is not null && member.HasSetter
            && (member.Type.IsArray || member.Type.IsAssignableFrom(typeof(List<>).MakeGenericType(elementType)))
            ? elementType
            : throw new ArgumentException($"{member} is stored with the types of its elements: make it a List<...> with a setter.");
    }
}
