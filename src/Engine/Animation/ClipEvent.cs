using System.Globalization;
using System.Reflection;

namespace Pawnhollow.Engine;

/// <summary>
/// At this time a clip calls a public method of a component by its name: of the animator's object, of one below it, or of the
/// nearest above it. The text is handed to a method that takes something. One that takes its time belongs to its component.
/// </summary>
public record ClipEvent(float Time, string Method, string? Text = null)
{
    /// <summary>False when this component has no such method.</summary>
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
