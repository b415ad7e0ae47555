namespace Pawnhollow.Framework;

/// <summary>All avatars in a grid, to choose one. The current one has a golden ring.</summary>
/// <param name="own">Name of the current avatar.</param>
/// <param name="chosen">Called with the name of the clicked avatar.</param>
public sealed class AvatarPicker(string? own, Action<string> chosen) : Group("Faces")
{
    protected override void OnCreated()
    {
        base.OnCreated();
        var faces = new Grid(gap: 14) { LineGap = 24, CentresRest = true }.Padded(10, 20);
        foreach (var name in Avatars.Names) faces.Add(new AvatarButton(name, () => chosen(name), 120) { IsChosen = name == own });
        Add(faces.Fill(20, 20, 20, 20));
    }
}
