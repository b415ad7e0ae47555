using System.Reflection;

namespace Pawnhollow.Core;

/// <summary>Questions about a type and the types that it is built on.</summary>
public static class TypeUtils
{
    /// <summary>Whether one type is built on another, however far away. None is built on itself, and object does not count.</summary>
    public static bool Extends(Type type, Type baseType) => BaseTypes(type).Contains(baseType);

    /// <summary>Whether a type is built on a generic one, whatever that is filled with.</summary>
    public static bool ExtendsGeneric(Type type, Type openGeneric) =>
        BaseTypes(type).Any(one => (one.IsGenericType ? one.GetGenericTypeDefinition() : one) == openGeneric);

    public static FieldInfo? GetField(Type type, string name, BindingFlags flags, bool searchBaseTypes = false, Type? topType = null) =>
        Line(type, searchBaseTypes, topType).Select(one => one.GetField(name, flags)).FirstOrDefault(field => field is not null);

    public static PropertyInfo? GetProperty(
        Type type, string name, BindingFlags flags, bool searchBaseTypes = false, Type? topType = null) =>
        Line(type, searchBaseTypes, topType).Select(one => one.GetProperty(name, flags)).FirstOrDefault(property => property is not null);

    private static IEnumerable<Type> BaseTypes(Type type)
    {
        for (var one = type.BaseType; one is not null && one != typeof(object); one = one.BaseType) yield return one;
    }

    /// <summary>The type itself, and where asked its base types, up to and with the top one.</summary>
    private static IEnumerable<Type> Line(Type type, bool searchBaseTypes, Type? topType)
    {
        for (var one = type; one is not null; one = one.BaseType)
        {
            yield return one;
            if (!searchBaseTypes || one == topType) yield break;
        }
    }
}
