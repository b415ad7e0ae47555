namespace Pawnhollow.Framework;

/// <summary>All faces on paper, to choose one of them. The present one wears gold.</summary>
/// <param name="own">The name of the present one.</param>
/// <param name="chosen">Gets the name of the one that was touched.</param>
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
