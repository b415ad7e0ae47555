using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>What grown-ups do for the children on this device. Each change is safe before the next one can be asked for.</summary>
public sealed class LocalProfileEditor(
    IProfileManager children, CurrentProfile current, ProfileFiles files, ProfileListStore store, SceneList scenes, RandomNumbers random,
    LocaleManager locales)
{
    public bool IsFull => children.Count >= ProfileListStore.MaxChildren;

    /// <summary>The names of all other children, which this one can't have.</summary>
    public IEnumerable<string> GetOtherNames(IProfile? child) =>
        children.Where(other => !other.Equals(child)).Select(other => other.Nickname).Where(name => name.Length > 0);

    /// <summary>A new child has a face that no other child has, and nothing that it has found. It speaks what is spoken here now.</summary>
    public IProfile Add(string name)
    {
        var child = MakeChild(name);
        var face = Avatars.Choose(random, children.Select(FaceOf));
        files.Use(child, file => file.Face = face);
        children.Add(child);
        return child;
    }

    public void Rename(IProfile child, string name)
    {
        child.Nickname = name;
        children.Update(child);
    }

    public string FaceOf(IProfile child) => files.Use(child, file => file.Face);

    /// <summary>Gives a child another face, which it may also do itself.</summary>
    public void SetAvatar(IProfile child, string face)
    {
        files.Use(child, file => file.Face = face);
        children.Update(child);
    }

    public bool IsHelped(IProfile child) => files.Use(child, file => file.Progress.Status.AssistMode);

    /// <summary>How many crowns a child has won; null before it has begun to play.</summary>
    public int? CrownsOf(IProfile child) => files.Use(child, file => file.Progress.Status is { Save: not null } status ? status.Crowns : (int?)null);

    public void SetHelped(IProfile child, bool isHelped) =>
        files.Use(child, file => file.Progress.Change(status => status.AssistMode = isHelped));

    /// <summary>An empty language is that of the device.</summary>
    public void SetLanguage(IProfile child, string cultureName)
    {
        child.Details = child.Details with { Language = cultureName };
        children.Update(child);
    }

    /// <summary>All that the child has found is gone.</summary>
    public void ResetProgress(IProfile child) => files.Use(child, file => file.Progress.Reset());

    /// <summary>Builds anew what is there of a child who plays just now, so that nothing of it remembers the time before.</summary>
    public void Refresh(IProfile child)
    {
        if (child.Equals(current.Profile)) _ = SwitchTo(child);
    }

    /// <summary>
    /// The file goes first: when the game ends in between, a child without anything is left, which can be deleted again. Was it the last one, a
    /// new child plays.
    /// </summary>
    public void Delete(IProfile child)
    {
        if (!child.Equals(current.Profile))
        {
            Forget(child);
            return;
        }
        var next = children.FirstOrDefault(other => !other.Equals(child));
        if (next is null) children.Add(next = MakeChild());
        SwitchTo(next).IntroComplete += _ => Forget(child);
    }

    /// <summary>Lets a child play where this one is.</summary>
    public SceneAsyncOperation SwitchTo(IProfile child) => current.SwitchTo(child, scenes.Active!.Name);

    private Profile MakeChild(string name = "")
    {
        var child = store.MakeChild(children, name);
        child.Details = child.Details with { Language = locales.CurrentLocaleUI.CultureName };
        return child;
    }

    private void Forget(IProfile child)
    {
        files.Delete(child);
        children.Remove(child);
    }
}
