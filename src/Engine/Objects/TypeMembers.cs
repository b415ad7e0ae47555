using System.Reflection;

namespace Pawnhollow.Engine;

public static class TypeMembers
{
    private const BindingFlags Declared =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Returns all fields and properties of a type, including private and inherited ones, base classes first.</summary>
    public static IEnumerable<MemberInfo> AllOf(Type type)
    {
        var hierarchy = new Stack<Type>();
        for (var current = type; current is not null && current != typeof(object); current = current.BaseType) hierarchy.Push(current);
        return hierarchy.SelectMany(current => current.GetFields(Declared).Cast<MemberInfo>().Concat(current.GetProperties(Declared)));
    }
}
