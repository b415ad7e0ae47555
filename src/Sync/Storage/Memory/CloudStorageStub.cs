namespace Pawnhollow.Sync;

/// <summary>In-memory files that several games share as if they were on a server. They are lost when the program ends.</summary>
public sealed class CloudStorageStub
{
    private readonly List<CloudStorageResource> resources = [];

    public void Add(CloudStorageResource resource) => resources.Add(resource);

    public void Remove(CloudStorageResource resource) => resources.Remove(resource);

    public IEnumerable<CloudStorageResource> GetResources(string authToken) => resources.Where(resource => resource.AuthToken == authToken);

    /// <summary>Finds a file of any user.</summary>
    public CloudStorageResource? Get(string path) => resources.Find(resource => resource.Path == path);

    public CloudStorageResource? Get(string path, string authToken) =>
        resources.Find(resource => resource.Path == path && resource.AuthToken == authToken);
}
