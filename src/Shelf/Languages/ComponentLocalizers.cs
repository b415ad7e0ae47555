/*
 * Keeps localizers in lists by component type, in order of registration, and runs the list that
 * matches a component's exact runtime type on each side of its localisation.
 */
namespace Pawnhollow.Shelf;

/// <summary>Registry of component localizers. Calls them before and after a component is localised.</summary>
public sealed class ComponentLocalizers
{
    private readonly Dictionary<Type, List<IComponentLocalizer>> localizers = [];

    public void Register(IComponentLocalizer localizer)
    {
        if (!localizers.TryGetValue(localizer.ComponentType, out var list)) localizers[localizer.ComponentType] = list = [];
        list.Add(localizer);
    }

    public void Unregister(IComponentLocalizer localizer) => localizers.GetValueOrDefault(localizer.ComponentType)?.Remove(localizer);

    public void BeforeLocalize(Localizer localizer, Component component)
    {
        foreach (var one in For(component)) one.BeforeLocalize(localizer, component);
    }

    public void AfterLocalize(Localizer localizer, Component component)
    {
        foreach (var one in For(component)) one.AfterLocalize(localizer, component);
    }

    /// <summary>
    /// Copies the list, so a localizer may register or unregister during the loop without breaking
    /// it. A type without localizers gives an empty array.
    /// </summary>
    private IComponentLocalizer[] For(Component component) => [.. localizers.GetValueOrDefault(component.GetType(), [])];
}
