namespace Pawnhollow;

/// <summary>Reads and writes the <see cref="LocalProfileMetadata"/> of a child as if they were its own.</summary>
public static class LocalProfileExtensions
{
    extension(IProfile child)
    {
        public LocalProfileMetadata Details
        {
            get => child.Find<LocalProfileMetadata>() ?? new LocalProfileMetadata(0);
            set => child.Keep(value);
        }
    }
}
