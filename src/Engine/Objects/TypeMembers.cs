using System.Reflection;

namespace Pawnhollow.Engine;

/// <summary>What a class consists of.</summary>
public static class TypeMembers
{
    private const BindingFlags Declared =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>The fields and properties of a type, private ones and those of its base types too, base first.</summary>
    public static IEnumerable<MemberInfo> AllOf(Type type)
    {
        var line = new Stack<Type>();
        for (var one = type; one is not null && one != typeof(object); one = one.BaseType) line.Push(one);
        return line.SelectMany(one => one.GetFields(Declared).Cast<MemberInfo>().Concat(one.GetProperties(Declared)));
    }
}
