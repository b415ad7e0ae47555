using System.Reflection;

namespace Pawnhollow.Tests;

/// <summary>Counts the objects of each class that a game still references, to find memory leaks.</summary>
public sealed class HeapCensus
{
    private static readonly Dictionary<Type, FieldInfo[]> Fields = [];

    private readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
    private readonly Stack<object> open = new();
    private readonly Dictionary<Type, int> counts = [];

    public HeapCensus(Game game)
    {
        Visit(game);
        while (open.TryPop(out var next)) VisitFields(next);
    }

    /// <summary>
    /// Returns the classes with more objects in each census than in the one before, with their numbers. Take each census in the same
    /// situation.
    /// </summary>
    public static IEnumerable<string> Growing(IReadOnlyList<HeapCensus> times) => times[^1].counts.Keys
        .Where(type => times.Zip(times.Skip(1)).All(pair => pair.First.CountOf(type) < pair.Second.CountOf(type)))
        .Select(type => $"{type}: {string.Join(", ", times.Select(time => time.CountOf(type)))}");

    /// <summary>The number of objects of exactly this class.</summary>
    public int Of<T>() => CountOf(typeof(T));

    private static bool IsLeaf(Type type) => type.IsPrimitive || type.IsEnum || type.IsPointer || type == typeof(string);

    private int CountOf(Type type) => counts.GetValueOrDefault(type);

    private void Visit(object? found)
    {
        // Skip the objects of the tests, which record events, and the silent audio device, which records sounds up to a limit. An
        // execution context would lead to all other running tests.
        if (found is null or string or ExecutionContext or MemberInfo or Assembly or Module or Thread or WeakReference
            or Pointer or SilentDevice || found.GetType().Assembly == typeof(HeapCensus).Assembly || !seen.Add(found)) return;
        var type = found.GetType();
        counts[type] = CountOf(type) + 1;
        open.Push(found);
    }

    private void VisitFields(object holder)
    {
        if (holder is Array array)
        {
            var kind = array.GetType().GetElementType()!;
            if (IsLeaf(kind)) return;
            foreach (var element in array) VisitValue(kind, element);
            return;
        }
        foreach (var field in FieldsOf(holder.GetType())) VisitValue(field.FieldType, field.GetValue(holder));
    }

    /// <summary>A struct is not counted, but it may reference objects.</summary>
    private void VisitValue(Type kind, object? value)
    {
        if (!kind.IsValueType) Visit(value);
        else if (value is not null) VisitFields(value);
    }

    private static FieldInfo[] FieldsOf(Type type)
    {
        lock (Fields)
        {
            if (Fields.TryGetValue(type, out var known)) return known;
            var found = new List<FieldInfo>();
            for (var level = type; level is not null; level = level.BaseType)
            {
                found.AddRange(level
                    .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                    .Where(field => !IsLeaf(field.FieldType) && !field.FieldType.IsByRefLike));
            }
            return Fields[type] = [.. found];
        }
    }
}
