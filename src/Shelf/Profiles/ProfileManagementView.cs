namespace Pawnhollow.Shelf;

/// <summary>Shows a card for each legacy profile, and one for adding a profile while there is room.</summary>
/// <param name="profileContainer">Holds the cards.</param>
/// <param name="profileTemplate">Creates the card of a profile.</param>
/// <param name="profileAdderTemplate">Creates the card for adding a profile.</param>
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
