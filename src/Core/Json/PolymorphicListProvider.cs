using System.Collections;
using System.Runtime.CompilerServices;
using Newtonsoft.Json.Serialization;

namespace Pawnhollow.Core;

/// <summary>
/// Reads and writes a list whose elements are of several kinds, behind a base or an interface that they share. An element that this
/// version of the game doesn't know stays with the owner of the list, and is written back in its place.
/// </summary>
internal sealed class PolymorphicListProvider(
    StoredMember member, ConditionalWeakTable<object, Dictionary<string, List<(int Place, object Entry)>>> strangers) : IValueProvider
{
    private readonly Type kind = KindOf(member);

    public object? GetValue(object target)
    {
        if (member.Get(target) is not IEnumerable list) return null;
        var all = list.Cast<object?>().ToList();
        if (!strangers.TryGetValue(target, out var members) || !members.TryGetValue(member.Name, out var kept)) return all;
        foreach (var (place, entry) in kept) all.Insert(Math.Min(place, all.Count), entry);
        return all;
    }

    public void SetValue(object target, object? value)
    {
        if (value is not List<object?> all)
        {
            member.Set(target, null);
            return;
        }
        var kept = all.Index().Where(entry => entry.Item is not null && !kind.IsInstanceOfType(entry.Item)).ToList();
        strangers.GetOrCreateValue(target)[member.Name] = [.. kept.Select(entry => (entry.Index, entry.Item!))];
        var known = all.Where(entry => entry is null || kind.IsInstanceOfType(entry)).ToArray();
        var array = Array.CreateInstance(kind, known.Length);
        known.CopyTo(array, 0);
        member.Set(target, member.Type.IsArray ? array : Activator.CreateInstance(typeof(List<>).MakeGenericType(kind), array));
    }

    private static Type KindOf(StoredMember member)
    {
        var kind = member.Type.IsArray ? member.Type.GetElementType()! : member.Type.GenericTypeArguments.FirstOrDefault();
        return kind is not null && member.HasSetter
            && (member.Type.IsArray || member.Type.IsAssignableFrom(typeof(List<>).MakeGenericType(kind)))
            ? kind
            : throw new ArgumentException($"{member} is stored with the kinds of its elements: make it a List<...> with a setter.");
    }
}
