namespace Pawnhollow.Shelf;

/// <summary>Shows a card for each child of the first games, and one more as long as there is room for another child.</summary>
/// <param name="profileContainer">Holds the cards.</param>
/// <param name="profileTemplate">Makes the card of a child.</param>
/// <param name="profileAdderTemplate">Makes the last one.</param>
public class ProfileManagementView(Element profileContainer, Func<LegacyProfileView> profileTemplate, Func<Element> profileAdderTemplate) : Component
{
    public virtual void Init(LegacyProfileManager manager)
    {
        profileContainer.GameObject.ClearChildren();
        foreach (var profile in manager)
        {
            var view = profileTemplate();
            profileContainer.Add(view.GameObject.Get<Element>());
            view.Init(manager, profile);
        }
        if (manager.ProfileCount < manager.ProfileSlotAmount) profileContainer.Add(profileAdderTemplate());
    }
}
