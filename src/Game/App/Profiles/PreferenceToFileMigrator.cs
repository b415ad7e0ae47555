using System.Globalization;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow;

/// <summary>
/// Migrates the profiles of the first versions, which stored everything in the preferences, into files. Skips missing or damaged parts,
/// never replaces newer data, and deletes only what was migrated.
/// </summary>
public sealed class PreferenceToFileMigrator(
    Preferences preferences, DataFolder folder, ISerializer<string> serializer, IDataStorage storage, ProfileListStore store, RandomNumbers random, Log log)
{
    private const string Prefix = "ZUVO_CHESS";
    private const string PreferenceKey = Prefix + "KEYS_DATA";
    private const string ProfileManagementKey = "ProfileManagement";
    private const string AccountKey = "Account";
    private const string SaveKey = "GameSave";

    /// <summary>The name that the first versions gave to a profile without a name.</summary>
    private const string NoName = "DefaultProfile";

    /// <summary>Id of the inventory in old saves.</summary>
    private const string OldInventoryGuid = "515624f6-8013-4c31-809a-823c42240d65";

    private const string Crown = "Consumable_Crown";
    private const string Coin = "Consumable_Coin";

    private readonly FieldJsonSerializer reader = new(new StoredTypes());

    /// <summary>Adds the profiles that are missing in the list.</summary>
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

    private static string KeyPrefixOf(string ticks) => $"Profile.{ticks}.0.";

    private void Migrate(DataPersistence old, ProfileManagerState children)
    {
        var list = Parse(old.GetString(ProfileManagementKey));
        var known = (list?["profiles"] as JArray)?.OfType<JObject>().ToList();
        var current = known?.ElementAtOrDefault((int)Math.Min((uint?)(list!["current"] as JValue) ?? uint.MaxValue, int.MaxValue));
        var all = old.GetAllKeys().Select(key => key.Split('.')).Where(parts => parts.Length > 1 && parts[0] == "Profile")
            .Select(parts => parts[1]).Distinct().ToArray();
        foreach (var ticks in all)
        {
            // Without a list, deleted profiles can't be recognised, so migrate all.
            var profile = known?.Find(one => (string?)one["ticksAtCreation"] == ticks);
            if (known is not null && profile is null) continue;
            try
            {
                Migrate(old, children, ticks, profile, profile is not null && profile == current);
            }
            catch (Exception exception)
            {
                log.Error(exception, $"Failed to migrate profile {ticks}. The next start tries again");
            }
        }
        // The next start needs the old list if data of any profile is left.
        if (!old.GetAllKeys().Exists(key => key.StartsWith("Profile.", StringComparison.Ordinal))) old.DeleteKey(ProfileManagementKey);
    }

    /// <summary>
    /// Adds the profile to the list, then writes its file, and only then deletes the old data: if the game ends in between, the next start
    /// finds all of it.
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
        var status = CreateProfileStatus(old, KeyPrefixOf(ticks), out var isIntact);
        if (!folder.Has(path))
        {
            var file = new ProfileDataStorage(child.Id, new ObjectFileStorer(serializer, folder, path, log), log);
            file.Set(ProfileStatusManager.StorageKey, status);
            file.SetString(ProfileFile.AvatarKey, Avatars.Choose(random, []));
            try
            {
                file.Save();
            }
            catch
            {
                // Without its file, the profile would start empty and write a new file, which the next migration would not replace.
                children.Profiles.Remove(child);
                throw;
            }
            log.Info($"Migration completed for profile {child.Id}{(isIntact ? "" : ", except for the damaged parts of its save")}");
        }
        // Keep a damaged save beside the new file, since a later version may read more of it. If it stayed in the preferences, the profile
        // would come back each time a parent deletes it.
        if (!isIntact) folder.StoreCopy(path, Encoding.UTF8.GetBytes(old.GetString(KeyPrefixOf(ticks) + SaveKey)));
        foreach (var key in old.GetAllKeys().Where(key => key.StartsWith(KeyPrefixOf(ticks), StringComparison.Ordinal))) old.DeleteKey(key);
    }

    private ProfileStatus CreateProfileStatus(DataPersistence old, string keyPrefix, out bool isIntact)
    {
        var text = old.GetString(keyPrefix + SaveKey);
        var lost = new List<string>();
        var save = text.Length == 0 ? null : reader.Salvage<Save>(text, lost.Add);
        isIntact = lost.Count == 0 && (save is not null || text.Length == 0);
        var status = new ProfileStatus
        {
            Save = save,
            IsFirstLaunch = (bool?)(Parse(old.GetString(keyPrefix + "firstLaunch"))?["firstLaunch"] as JValue) ?? true,
            CurrentOutfit = (string?)(Parse(old.GetString(keyPrefix + "outfit"))?["outfitName"] as JValue),
        };
        if (save?.ContainsSaveEntity(OldInventoryGuid) == true) UpdateProfileStatusProgression(save, status);
        return status;
    }

    /// <summary>
    /// Fills in the key figures, and copies coins and crowns to the current inventory. Other old items have no counterpart and stay in the
    /// save.
    /// </summary>
    private static void UpdateProfileStatusProgression(Save save, ProfileStatus status)
    {
        var items = (Parse(save.GetSaveEntityData(OldInventoryGuid))?["items"] as JArray ?? []).OfType<JObject>()
            .Select(item => (Name: (string?)item["item"] ?? "", Amount: (int?)item["amount"] ?? 0)).ToArray();
        status.Crowns = items.FirstOrDefault(item => item.Name == Crown).Amount;
        status.Coins = items.FirstOrDefault(item => item.Name == Coin).Amount;
        status.Cards = status.Collectables = Count("Card_");
        status.Outfits = Count("Outfit_");
        status.ChessPieces = Count("ChessPiece_");
        save.SetSaveEntityData(InventorySaver.UsualGuid, FieldJsonSerializer.Untyped.Serialize(new InventorySaveData
        {
            Active = true,
            Items = [new("coin", status.Coins, default, false), new("crown", status.Crowns, default, false)],
        }));

        int Count(string kind) => items.Where(item => item.Name.Contains(kind, StringComparison.Ordinal)).Sum(item => item.Amount);
    }

    /// <summary>
    /// The parent's address has the same format. Replace the new entry only if no address was entered yet: it may hold nothing but a
    /// generated id.
    /// </summary>
    private void MoveAccount(DataPersistence old)
    {
        if (!old.HasKey(AccountKey)) return;
        if (Parse(storage.GetString(AccountKey))?["email"] is not JValue { Value: string }) storage.SetString(AccountKey, old.GetString(AccountKey));
        old.DeleteKey(AccountKey);
    }
}
