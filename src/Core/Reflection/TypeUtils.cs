using System.Reflection;

namespace Pawnhollow.Core;

/// <summary>Helpers for types and their base types.</summary>
public static class TypeUtils
{
    /// <summary>Whether `baseType` is a direct or indirect base class of `type`. The type itself and `object` don't count.</summary>
    public static bool Extends(Type type, Type baseType) => BaseTypes(type).Contains(baseType);

    /// <summary>Whether a base class of the type is made from `openGeneric`, with any type arguments.</summary>
    public static bool ExtendsGeneric(Type type, Type openGeneric) =>
        BaseTypes(type).Any(known => (known.IsGenericType ? known.GetGenericTypeDefinition() : known) == openGeneric);

    public static FieldInfo? GetField(Type type, string name, BindingFlags flags, bool searchBaseTypes = false, Type? topType = null) =>
        WithBaseTypes(type, searchBaseTypes, topType).Select(known => known.GetField(name, flags)).FirstOrDefault(field => field is not null);

    public static PropertyInfo? GetProperty(
        Type type, string name, BindingFlags flags, bool searchBaseTypes = false, Type? topType = null) =>
        WithBaseTypes(type, searchBaseTypes, topType).Select(known => known.GetProperty(name, flags)).FirstOrDefault(property => property is not null);

    private static IEnumerable<Type> BaseTypes(Type type)
    {
        for (var current = type.BaseType; current is not null && current != typeof(object); current = current.BaseType) yield return current;
    }

    /// <summary>Returns the type and, if `searchBaseTypes` is set, its base types up to and including `topType`.</summary>
    private static IEnumerable<Type> WithBaseTypes(Type type, bool searchBaseTypes, Type? topType)
    {
        for (var current = type; current is not null; current = current.BaseType)
        {
            yield return current;
            if (!searchBaseTypes || current == topType) yield break;
        }
    }
}
