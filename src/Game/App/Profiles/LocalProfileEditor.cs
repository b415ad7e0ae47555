using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Creates, edits and deletes the profiles on this device, mostly on behalf of parents. Changes reach the disk within a moment.
/// </summary>
public sealed class LocalProfileEditor(
    IProfileManager children, CurrentProfile current, ProfileFiles files, ProfileListStore store, SceneList scenes, RandomNumbers random,
    LocaleManager locales)
{
    public bool IsFull => children.Count >= ProfileListStore.MaxChildren;

    /// <summary>Names of all other profiles. Two profiles can't have the same name.</summary>
    public IEnumerable<string> GetOtherNames(IProfile? child) =>
        children.Where(other => !other.Equals(child)).Select(other => other.Nickname).Where(name => name.Length > 0);

    /// <summary>Adds a profile with an avatar that no other profile has. Its language is the current one.</summary>
    public IProfile Add(string name)
    {
        var child = MakeChild(name);
        var face = Avatars.Choose(random, children.Select(GetAvatar));
        files.Use(child, file => file.Avatar = face);
        children.Add(child);
        return child;
    }

    public void Rename(IProfile child, string name)
    {
        child.Nickname = name;
        children.Update(child);
    }

    public string GetAvatar(IProfile child) => files.Use(child, file => file.Avatar);

    /// <summary>Changes the avatar. Children can do this too, without an adult.</summary>
    public void SetAvatar(IProfile child, string face)
    {
        files.Use(child, file => file.Avatar = face);
        children.Update(child);
    }

    public bool IsAssistModeOn(IProfile child) => files.Use(child, file => file.Progress.Status.AssistMode);

    /// <summary>Number of crowns; null if the profile was never played.</summary>
    public int? CrownsOf(IProfile child) => files.Use(child, file => file.Progress.Status is { Save: not null } status ? status.Crowns : (int?)null);

    public void SetAssistMode(IProfile child, bool isHelped) =>
        files.Use(child, file => file.Progress.Change(status => status.AssistMode = isHelped));

    /// <summary>An empty name stands for the language of the device.</summary>
    public void SetLanguage(IProfile child, string cultureName)
    {
        child.Details = child.Details with { Language = cultureName };
        children.Update(child);
    }

    public void ResetProgress(IProfile child) => files.Use(child, file => file.Progress.Reset());

    /// <summary>Reloads the scene if the profile is active, so that no object keeps its old data.</summary>
    public void Refresh(IProfile child)
    {
        if (child.Equals(current.Profile)) _ = SwitchTo(child);
    }

    /// <summary>
    /// Deletes a profile. If it is active, switches to another one first, or to a new one if it was the last. The file is deleted before
    /// the list entry: if the game ends in between, an empty profile is left, which can be deleted again.
    /// </summary>
    public void Delete(IProfile child)
    {
        if (!child.Equals(current.Profile))
        {
            DeleteNow(child);
            return;
        }
        var next = children.FirstOrDefault(other => !other.Equals(child));
        if (next is null) children.Add(next = MakeChild());
        SwitchTo(next).IntroComplete += _ => DeleteNow(child);
    }

    /// <summary>Reloads the current scene for another profile.</summary>
    public SceneAsyncOperation SwitchTo(IProfile child) => current.SwitchTo(child, scenes.Active!.Name);

    private Profile MakeChild(string name = "")
    {
        var child = store.MakeChild(children, name);
        child.Details = child.Details with { Language = locales.CurrentLocaleUI.CultureName };
        return child;
    }

    private void DeleteNow(IProfile child)
    {
        files.Delete(child);
        children.Remove(child);
    }
}
