namespace Pawnhollow.Framework;

/// <summary>All faces on paper, to choose one of them. The present one wears gold.</summary>
/// <param name="own">The name of the present one.</param>
/// <param name="chosen">Gets the name of the one that was touched.</param>
public sealed class FaceChoice(string? own, Action<string> chosen) : Group("Faces")
{
    protected override void Created()
    {
        base.Created();
        var faces = new Grid(gap: 14) { LineGap = 24, CentresRest = true }.Padded(10, 20);
        foreach (var name in Faces.Names) faces.Add(new FaceButton(name, () => chosen(name), 120) { IsChosen = name == own });
        Add(faces.Fill(20, 20, 20, 20));
    }
}
