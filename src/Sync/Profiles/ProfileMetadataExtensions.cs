namespace Pawnhollow.Sync;

/// <summary>What is known about a child, by its kind. Each product gives its own kinds a name on top of this, such as "pupil.Groups".</summary>
public static class ProfileMetadataExtensions
{
    extension(IProfile profile)
    {
        /// <summary>To whose children it belongs; empty when it lives on this device alone.</summary>
        public string Account => profile.Find<ProfileAccount>()?.Id ?? "";

        public T? Find<T>() where T : class, IProfileMetadata => profile.Metadata.OfType<T>().FirstOrDefault();

        /// <summary>Takes the place of whatever was known of this kind.</summary>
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
