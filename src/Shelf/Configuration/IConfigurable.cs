namespace Pawnhollow.Shelf;

/// <summary>A component that takes its settings from outside, and tells them.</summary>
public interface IConfigurable
{
    IConfig Config { get; }

    /// <summary>Whether these settings are meant for it.</summary>
    bool CanConfig(IConfig config);

    void Configure(IConfig config);
}
