using System.Reflection;

namespace Pawnhollow.Shelf;

/// <summary>Finds types by interface or generic base class.</summary>
public static class ReflectionUtils
{
    public static Type[] GetAllTypesImplementing(IEnumerable<Assembly> assemblies, Type requiredInterface) => requiredInterface.IsInterface
        ? [.. assemblies.SelectMany(assembly => assembly.GetTypes())
            .Where(type => type.IsClass && type.GetInterfaces().Contains(requiredInterface))]
        : throw new ArgumentException($"The given type '{requiredInterface.Name}' is not an interface.", nameof(requiredInterface));

    public static Type[] GetAllTypesExtendingGeneric(IEnumerable<Assembly> assemblies, Type openGeneric) =>
        [.. assemblies.SelectMany(assembly => assembly.GetTypes()).Where(type => TypeUtils.ExtendsGeneric(type, openGeneric))];
}
