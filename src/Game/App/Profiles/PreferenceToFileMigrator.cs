using System.Globalization;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow;

/// <summary>
/// Brings over, once, the children of the first games, which kept them and all that they had found among the preferences. What
/// is missing or torn costs a child only that; nothing that is here already is replaced, and only what has arrived is deleted there.
/// </summary>
public sealed class PreferenceToFileMigrator(
    Preferences preferences, DataFolder folder, ISerializer<string> serializer, IDataStorage storage, ProfileListStore store, RandomNumbers random, Log log)
{
    private const string Prefix = "ZUVO_CHESS";
    private const string PreferenceKey = Prefix + "KEYS_DATA";
    private const string ProfileManagementKey = "ProfileManagement";
    private const string AccountKey = "Account";
    private const string SaveKey = "GameSave";

    /// <summary>The name that the first games gave to a child whom nobody had named.</summary>
    private const string NoName = "DefaultProfile";

    /// <summary>Under this name an old save holds what the child owned.</summary>
    private const string SaveGuid = "515624f6-8013-4c31-809a-823c42240d65";

    private const string Crown = "Consumable_Crown";
    private const string Coin = "Consumable_Coin";

    private readonly FieldJsonSerializer reader = new(new StoredTypes());

    /// <summary>Adds those who are not here yet to the list of children.</summary>
    public void TryMigrate(ProfileManagerState children)
    {
        if (!preferences.Has(PreferenceKey)) return;
        log.Info("Migrating old player pref saves");
        var old = new DataPersistence(preferences, Prefix);
        try
        {
            Migrate(old, children);
            MoveAccount(old);
        }
        catch (Exception exception)
        {
            log.Error(exception, "Failed to migrate player pref saves");
        }
        if (old.GetAllKeys().Count == 0) preferences.Delete(PreferenceKey);
    }

    private static JObject? Parse(string text)
    {
        try
        {
            return text.Length == 0 ? null : JsonConvert.DeserializeObject<JObject>(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static string PlaceOf(string ticks) => $"Profile.{ticks}.0.";

    private void Migrate(DataPersistence old, ProfileManagerState children)
    {
        var list = Parse(old.GetString(ProfileManagementKey));
        var known = (list?["profiles"] as JArray)?.OfType<JObject>().ToList();
        var current = known?.ElementAtOrDefault((int)Math.Min((uint?)(list!["current"] as JValue) ?? uint.MaxValue, int.MaxValue));
        var all = old.GetAllKeys().Select(key => key.Split('.')).Where(parts => parts.Length > 1 && parts[0] == "Profile")
            .Select(parts => parts[1]).Distinct().ToArray();
        foreach (var ticks in all)
        {
            // Without a list it is not known who was deleted, so all are brought over.
            var profile = known?.Find(one => (string?)one["ticksAtCreation"] == ticks);
            if (known is not null && profile is null) continue;
            try
            {
                Migrate(old, children, ticks, profile, profile is not null && profile == current);
            }
            catch (Exception exception)
            {
                log.Error(exception, $"Failed to migrate the child of {ticks}, which is tried again with the next start");
            }
        }
        // As long as anything of a child is left there, the list says whose it is.
        if (!old.GetAllKeys().Exists(key => key.StartsWith("Profile.", StringComparison.Ordinal))) old.DeleteKey(ProfileManagementKey);
    }

    /// <summary>
    /// First the child stands in the list, then it gets its file, and only then the old data goes: when the game ends in between, all of it is
    /// found the next time.
    /// </summary>
    private void Migrate(DataPersistence old, ProfileManagerState children, string ticks, JObject? profile, bool isCurrent)
    {
        var time = long.Parse(ticks, CultureInfo.InvariantCulture);
        var child = children.Profiles.Find(one => one.Details.TicksAtCreation == time);
        if (child is null)
        {
            var name = (string?)profile?["name"] ?? "";
            var isFirst = isCurrent && !children.Profiles.Exists(one => one.Id == Profile.FallbackId);
            child = new Profile(isFirst ? Profile.FallbackId : time.ToString(CultureInfo.InvariantCulture), name == NoName ? "" : name,
                new LocalProfileMetadata(time, (string?)profile?["language"] ?? ""));
            children.Profiles.Add(child);
            if (isCurrent) children.Current = child.Id;
            store.Write(children);
        }
        var path = StorageUtility.GetProfileSavePath(child.Id);
        var status = CreateProfileStatus(old, PlaceOf(ticks), out var isWhole);
        if (!folder.Has(path))
        {
            var file = new FileBaseStorageWithId(child.Id, new ObjectFileStorer(serializer, folder, path, log), log);
            file.Set(ProfileStatusManager.StorageKey, status);
            file.SetString(ProfileFile.FaceKey, Avatars.Choose(random, []));
            try
            {
                file.Save();
            }
            catch
            {
                // It would begin anew here, and the next start would find that.
                children.Profiles.Remove(child);
                throw;
            }
            log.Info($"Migration completed for profile {child.Id}{(isWhole ? "" : ", as far as its torn save can be read")}");
        }
        // A later game may read more of a torn save. If that stayed here, the child would come back each time a parent deletes it.
        if (!isWhole) folder.KeepBeside(path, Encoding.UTF8.GetBytes(old.GetString(PlaceOf(ticks) + SaveKey)));
        foreach (var key in old.GetAllKeys().Where(key => key.StartsWith(PlaceOf(ticks), StringComparison.Ordinal))) old.DeleteKey(key);
    }

    private ProfileStatus CreateProfileStatus(DataPersistence old, string place, out bool isWhole)
    {
        var text = old.GetString(place + SaveKey);
        var lost = new List<string>();
        var save = text.Length == 0 ? null : reader.Salvage<Save>(text, lost.Add, out _);
        isWhole = lost.Count == 0 && (save is not null || text.Length == 0);
        var status = new ProfileStatus
        {
            Save = save,
            IsFirstLaunch = (bool?)(Parse(old.GetString(place + "firstLaunch"))?["firstLaunch"] as JValue) ?? true,
            CurrentOutfit = (string?)(Parse(old.GetString(place + "outfit"))?["outfitName"] as JValue),
        };
        if (save?.ContainsSaveEntity(SaveGuid) == true) UpdateProfileStatusProgression(save, status);
        return status;
    }

    /// <summary>Also puts coins and crowns where the game of today looks for them. The rest has no counterpart here, and stays in the save.</summary>
    private static void UpdateProfileStatusProgression(Save save, ProfileStatus status)
    {
        var items = (Parse(save.GetSaveEntityData(SaveGuid))?["items"] as JArray ?? []).OfType<JObject>()
            .Select(item => (Name: (string?)item["item"] ?? "", Amount: (int?)item["amount"] ?? 0)).ToArray();
        status.Crowns = items.FirstOrDefault(item => item.Name == Crown).Amount;
        status.Coins = items.FirstOrDefault(item => item.Name == Coin).Amount;
        status.Cards = status.Collectables = Count("Card_");
        status.Outfits = Count("Outfit_");
        status.ChessPieces = Count("ChessPiece_");
        save.SetSaveEntityData(InventorySaver.UsualGuid, FieldJsonSerializer.Plain.Serialize(new InventorySaveData
        {
            Active = true,
            Items = [new("coin", status.Coins, default, false), new("crown", status.Crowns, default, false)],
        }));

        int Count(string kind) => items.Where(item => item.Name.Contains(kind, StringComparison.Ordinal)).Sum(item => item.Amount);
    }

    /// <summary>The address of a parent has kept its form. Here there may be an id by now, but nothing that was typed.</summary>
    private void MoveAccount(DataPersistence old)
    {
        if (!old.HasKey(AccountKey)) return;
        if (Parse(storage.GetString(AccountKey))?["email"] is not JValue { Value: string }) storage.SetString(AccountKey, old.GetString(AccountKey));
        old.DeleteKey(AccountKey);
    }
}
