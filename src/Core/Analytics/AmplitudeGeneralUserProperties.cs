namespace Pawnhollow.Core;

/// <summary>Properties of the user and the device. They belong to the file format of unsent events, but are never uploaded.</summary>
[Stored("AmplitudeGeneralUserProperties")]
public sealed record AmplitudeGeneralUserProperties
{
    [Stored("userId")] public string? UserId { get; init; }
    [Stored("deviceId")] public string? DeviceId { get; init; }
    [Stored("platform")] public string? Platform { get; init; }
    [Stored("osName")] public string? OsName { get; init; }
    [Stored("osVersion")] public string? OsVersion { get; init; }
    [Stored("country")] public string? Country { get; init; }
    [Stored("language")] public string? Language { get; init; }
    [Stored("deviceModel")] public string? DeviceModel { get; init; }
    [Stored("deviceBrand")] public string? DeviceBrand { get; init; }
    [Stored("deviceManufacturer")] public string? DeviceManufacturer { get; init; }
}
