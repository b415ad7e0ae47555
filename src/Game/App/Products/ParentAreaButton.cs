using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>Opens the parent area outside the game when its button is clicked. Hides the button in products without such an area.</summary>
public sealed class ParentAreaButton : Component
{
    [Self] private readonly Button button = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;
    [Inject] private readonly Texts texts = null!;

    protected override void OnCreated()
    {
        button.Clicked += layer.GoToParentArea;
        if (layer.ParentMessage is { } message)
            button.Add(new Tag(texts.Get(message), name: "message") { Touchable = false }.At(Anchor.Left, 96, 0));
        GameObject.Active = layer is { ShowParentAreaButton: true, OverrideParentAreaButton: true };
    }
}
