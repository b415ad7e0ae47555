using System.Globalization;
using System.Reflection;

namespace Pawnhollow.Engine;

/// <summary>
/// Calls a public method by name at a time of the clip. Searches the components of the animator's object, then those below and above it.
/// <paramref name="Text"/> is passed as the argument. An async method runs as a routine of its component.
/// </summary>
public record ClipEvent(float Time, string Method, string? Text = null)
{
    /// <summary>Calls the method on a component. Returns false if the component has no such method.</summary>
    internal bool CallOn(Component component)
    {
        var method = component.GetType().GetMethods(BindingFlags.Instance | BindingFlags.Public)
            .FirstOrDefault(method => method.Name == Method && method.GetParameters().Length == (Text is null ? 0 : 1));
        if (method is null) return false;
        try
        {
            var wanted = method.GetParameters();
            object?[] values = Text is null ? [] : [Convert.ChangeType(Text, wanted[0].ParameterType, CultureInfo.InvariantCulture)];
            if (typeof(Task).IsAssignableFrom(method.ReturnType)) _ = component.Run(() => (Task)Invoke(values)!);
            else Invoke(values);
        }
        catch (Exception exception)
        {
            component.Log(exception, Method);
        }
        return true;

        object? Invoke(object?[] values) => method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, values, null);
    }
}
