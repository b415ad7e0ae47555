namespace Pawnhollow.Shelf;

/// <summary>A component with settings that can be read and replaced.</summary>
public interface IConfigurable
{
    IConfig Config { get; }

    /// <summary>Whether the component accepts these settings.</summary>
    bool CanConfig(IConfig config);

    void Configure(IConfig config);
}
