using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Gives pupils what they lack, tells the school what is new about them, and lets them go.</summary>
public sealed class PupilEditor(IProfileManager children, ISyncProfileManager sync, ProfileFiles files, RoutineScope routineScope)
{
    /// <summary>
    /// Sends in the background what is new. What does not arrive is kept and sent later. A pupil who is here for the first time may have a face and
    /// a language that the cloud could not tell yet: what it has got here without an answer gives way to them.
    /// </summary>
    public void Send(IProfile pupil, bool isChanged = true) => _ = routineScope.Run(async () =>
    {
        if (!children.Contains(pupil)) return;
        try
        {
            if (isChanged && pupil.Find<ProfileEditTime>() is null)
            {
                children.Update(pupil);
                isChanged = false;
            }
            await (isChanged ? sync.SynchronizedUpdate(pupil) : sync.Synchronize(pupil));
        }
        catch (SynchronizationException)
        {
            // The synchroniser remembers it as its fault, and it is tried again.
        }
    });

    /// <summary>Sends what was changed. Fails when it does not arrive.</summary>
    public Task Update(IProfile pupil, CancellationToken token) => sync.SynchronizedUpdate(pupil, token);

    /// <summary>
    /// Lets a pupil go whose things are all in the cloud. Fails when they are not, and then nothing has changed. Of a child whom the school does not
    /// know nobody ever asks for anything again, so nothing of it stays.
    /// </summary>
    public async Task Remove(IProfile pupil, CancellationToken token)
    {
        await (pupil.IsOnline ? sync.SynchronizedRemove(pupil, token) : sync.DeleteHere(pupil));
        ChooseAnother();
    }

    /// <summary>Deletes a pupil with all that it has here, whether that is in the cloud or not.</summary>
    public void Delete(IProfile pupil)
    {
        children.Remove(pupil);
        files.Delete(pupil);
        ChooseAnother();
    }

    private void ChooseAnother()
    {
        if (children.Current is null && children.FirstOrDefault() is { } first) children.Current = first;
    }
}
