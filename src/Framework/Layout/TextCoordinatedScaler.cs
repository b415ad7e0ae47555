namespace Pawnhollow.Framework;

/// <summary>
/// Words that stand side by side are read as equals, so all of them get the size of those that have the least room. It works for labels
/// with a <see cref="Label.SmallestSize"/>.
/// </summary>
public sealed class TextCoordinatedScaler : Component
{
    private readonly List<(Label Label, float Largest)> labels = [];
    private int known;

    public void Add(Label label) => labels.Add((label, label.FontSize));

    public void Clear() => labels.Clear();

    protected override void LateUpdate()
    {
        var now = new HashCode();
        foreach (var (label, _) in labels) now.Add((label.Text, label.Width));
        if (now.ToHashCode() == known) return;
        known = now.ToHashCode();
        foreach (var (label, largest) in labels) label.FontSize = largest;
        var size = labels.Select(one => one.Label.UsedSize).DefaultIfEmpty().Min();
        foreach (var (label, _) in labels) label.FontSize = size;
    }
}
