namespace Pawnhollow;

/// <summary>What the game alone knows of a child beside its name, as if it were its own.</summary>
public static class ChildExtensions
{
    extension(IProfile child)
    {
        public ChildDetails Details
        {
            get => child.Metadata.OfType<ChildDetails>().FirstOrDefault() ?? new ChildDetails(0);
            set
            {
                foreach (var old in child.Metadata.OfType<ChildDetails>().ToArray()) child.Metadata.Remove(old);
                child.Metadata.Add(value);
            }
        }
    }
}
