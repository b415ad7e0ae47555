namespace Pawnhollow.Sync;

/// <summary>
/// Typed access to the details of a profile. Each product adds named properties for its own kinds, such as "pupil.Groups".
/// </summary>
public static class ProfileMetadataExtensions
{
    extension(IProfile profile)
    {
        /// <summary>The id of the account that owns the profile; empty for a local profile.</summary>
        public string Account => profile.Find<ProfileAccount>()?.Id ?? "";

        public T? Find<T>() where T : class, IProfileMetadata => profile.Metadata.OfType<T>().FirstOrDefault();

        /// <summary>Sets the details of this kind and replaces existing ones.</summary>
        public void Keep<T>(T entry) where T : IProfileMetadata
        {
            profile.Forget<T>();
            profile.Metadata.Add(entry);
        }

        public void Forget<T>() where T : IProfileMetadata
        {
            foreach (var entry in profile.Metadata.OfType<T>().ToArray()) profile.Metadata.Remove(entry);
        }
    }
}
