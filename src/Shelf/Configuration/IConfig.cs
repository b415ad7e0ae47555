/*
 * Base of the settings that IConfigurable components expose and accept.
 */
namespace Pawnhollow.Shelf;

/// <summary>Named settings.</summary>
public interface IConfig
{
    string Name { get; set; }
}
