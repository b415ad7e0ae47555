namespace Pawnhollow.Engine;

internal static class DelegateExtensions
{
    /// <summary>Returns the name of a delegate's method for the log. For a lambda, this is the method that contains it.</summary>
    public static string MethodName(this Delegate call)
    {
        var method = call.Method.Name;
        var end = method.IndexOf('>');
        return method.StartsWith('<') && end > 1 ? method[1..end] : method;
    }
}
