namespace Pawnhollow.Engine;

/// <summary>Where the pictures of controls and signs lie.</summary>
internal static class Kit
{
    public static string PathOf(string name) => name.Contains('/') ? name : $"interface/kit#{name}";

    public static string SignOf(string name) => name.Contains('/') ? name : $"interface/icons#{name}";
}
