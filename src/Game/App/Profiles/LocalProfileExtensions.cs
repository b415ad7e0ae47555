namespace Pawnhollow;

/// <summary>Gives profiles a property for their <see cref="LocalProfileMetadata"/>.</summary>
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
