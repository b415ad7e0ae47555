namespace Pawnhollow.Engine;

/// <summary>Loudspeakers or headphones, which people plug in and pull out as they like.</summary>
public interface IAudioOutput : ISoundDevice, IDisposable
{
    /// <summary>False once they have been pulled out.</summary>
    bool AreThere { get; }

    /// <summary>Holds everything where it is, such as while the window is put away.</summary>
    void Pause(bool value);
}
