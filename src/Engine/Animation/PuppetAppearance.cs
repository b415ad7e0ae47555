namespace Pawnhollow.Engine;

/// <summary>Appearance of a puppet: its drawing below assets/art, the colours of its side, and its outfit.</summary>
internal sealed record PuppetAppearance(string Drawing, string? Colours = null, string? Outfit = null)
{
    /// <summary>The last part of the drawing's name: "king" for "pieces/king". Clips and parts use it in their names.</summary>
    public string Kind => Drawing[(Drawing.LastIndexOf('/') + 1)..];

    /// <summary>Returns the name of a group's picture in these colours.</summary>
    public string InColours(string group) => Colours is null ? group : $"{group}@{Colours}";
}
