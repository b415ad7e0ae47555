using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>Asks a teacher to select one of several classes.</summary>
public sealed class ClassChoice(IReadOnlyList<GroupInfo> classes) : Dialog<GroupInfo?>("Pebblecap.StatusMenu.WhichClass", [], null)
{
    private const float ButtonWidth = 420;
    private const float ButtonHeight = 78;

    /// <summary>Number of buttons that fit into a low window. More of them scroll.</summary>
    private const int MaxButtons = 4;

    protected override bool CanClose => true;

    protected override IEnumerable<Element> ExtraElements => classes.Count <= MaxButtons ? Buttons
        : [new Group("Classes").Sized(ButtonWidth + 28, 430).Holding(new VirtualizedList(Buttons, ButtonHeight, 20))];

    private IEnumerable<Button> Buttons => classes.Select(one =>
        new Button("answer-word", text: one.Name, clicked: () => CloseWith(one), name: "class " + one.Id).Wide(ButtonWidth));
}
