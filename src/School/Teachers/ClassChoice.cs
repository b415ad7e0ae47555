using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>Asks a teacher to select one of several classes.</summary>
public sealed class ClassChoice(IReadOnlyList<GroupInfo> classes) : Dialog<GroupInfo?>("Pebblecap.StatusMenu.WhichClass", [], null)
{
    protected override bool CanClose => true;

    protected override IEnumerable<Element> ExtraElements => classes.Select(one =>
        new Button("answer-word", text: one.Name, clicked: () => CloseWith(one), name: "class " + one.Id).Wide(420));
}
