namespace Pawnhollow.Framework;

/// <summary>
/// Gives several labels the same font size, that of the label with the least room, so that texts side by side look equally important. Works
/// for labels with a <see cref="Label.SmallestSize"/>.
/// </summary>
public sealed class TextCoordinatedScaler : Component
{
    private readonly List<(Label Label, float Largest)> labels = [];
    private int lastState;

    public void Add(Label label) => labels.Add((label, label.FontSize));

    public void Clear() => labels.Clear();

    protected override void LateUpdate()
    {
        var now = new HashCode();
        foreach (var (label, _) in labels) now.Add((label.Text, label.Width));
        if (now.ToHashCode() == lastState) return;
        lastState = now.ToHashCode();
        foreach (var (label, largest) in labels) label.FontSize = largest;
        var size = labels.Select(entry => entry.Label.UsedSize).DefaultIfEmpty().Min();
        foreach (var (label, _) in labels) label.FontSize = size;
    }
}
