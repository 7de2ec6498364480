/*
 * Moves a world kept as JSON files into the Store, then puts the files aside. TakeOver reads
 * accounts, guilds and orders through Read, which falls back to a file's copy, and hands each
 * parsed tree to Take, TakeGuilds or a loop over the orders. These split the tree into rows by
 * cutting parts out of it, and Put queues each row. The files are moved only after Commit and
 * Flush, when the store isn't failing.
 */
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vela.Server;

/// <summary>
/// Once each account was a file, with its roles, their letters and bounties, and the guilds were another one. Whoever still has such a folder goes on with it: the first
/// start puts all into the store, and the files into a folder beside it.
/// </summary>
static class OldFolder
{
    const string Aside = "old", Orders = "orders.json";

    public static void TakeOver(string folder, Store store)
    {
        // A file and its copy shrink to one name here, so an account of which just the copy is
        // left is found too. The orders have another shape and are read further down.
        string[] accounts = Directory.Exists(folder) ? [.. Directory.GetFiles(folder, "*.json*").Select(WithoutEnding).Distinct().Where(static file => Path.GetFileName(file) != Orders)] : [];
        var guilds = Path.Combine(folder, "guilds", "guilds.json");
        if (accounts.Length == 0 && !Directory.Exists(Path.GetDirectoryName(guilds)))
            return;
        // The rows are committed together, so accounts in the store mean that the import got there
        // and only the moving is left.
        if (!store.ReadAll(Accounts.Kind).Any()) // else the last start was broken off
        {
            foreach (var file in accounts)
                Read(file, account => Take((JsonObject)account, store));
            Read(guilds, all => TakeGuilds((JsonArray)all, store));
            Read(Path.Combine(folder, Orders), all =>
            {
                foreach (var order in (JsonArray)all)
                    Put(store, PayOrders.Kind, order!["Id"]!.GetValue<string>(), order);
            });
        }
        store.Commit();
        // Commit only hands the rows to the writing thread. Moving the files before they are
        // stored could lose both; after a failure they stay for the next start.
        store.Flush();
        if (store.IsFailing)
            return;
        try
        {
            var aside = Directory.CreateDirectory(Path.Combine(folder, Aside)).FullName;
            // The pattern takes the copies and the orders along; overwriting lets a move that was
            // broken off be repeated.
            foreach (var file in Directory.GetFiles(folder, "*.json*"))
                File.Move(file, Path.Combine(aside, Path.GetFileName(file)), overwrite: true);
            if (Path.GetDirectoryName(guilds) is { } old && Directory.Exists(old))
                Directory.Move(old, Path.Combine(aside, "guilds"));
            LogHelper.Info($"[Server] the world is one file now; those before lie in {aside}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Warning($"[Server] the old files in {folder} can't be put aside: {e.Message}");
        }
    }

    /// <summary>
    /// Cuts behind the last ".json", which has 5 characters: in "a.json~" it begins at 1, so the
    /// first 6 stay, "a.json".
    /// </summary>
    static string WithoutEnding(string file) => file[..(file.LastIndexOf(".json", StringComparison.Ordinal) + 5)];

    /// <summary>A damaged file has a copy beside it.</summary>
    static void Read(string file, Action<JsonNode> take)
    {
        // Taking happens inside the try, so a file that parses but lacks a needed value also leads
        // to the copy. Rows that the first attempt put are replaced where the ids are the same.
        foreach (var one in (string[])[file, file + SafeFile.Copy])
            try
            {
                if (!File.Exists(one))
                    continue;
                take(JsonNode.Parse(File.ReadAllBytes(one)) ?? throw new JsonException("there is nothing in it"));
                return;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException or InvalidOperationException or InvalidCastException or NullReferenceException or FormatException)
            {
                LogHelper.Error($"[Server] {one} can't be read: {e.Message}");
            }
    }

    static void Take(JsonObject account, Store store)
    {
        var name = account["Name"]!.GetValue<string>();
        foreach (var role in (JsonArray)account["Roles"]!)
            TakeRole((JsonObject)role!, name, store);
        // Each role has rows of its own by now, and finds its account by the name in its state.
        account.Remove("Roles");
        Put(store, Accounts.Kind, name, account);
    }

    static void TakeRole(JsonObject role, string account, Store store)
    {
        var state = (JsonObject)role["State"]!;
        var texts = (JsonObject)state["VT_STRING"]!;
        // The Uid becomes the key of both rows of the role, so one that is missing or empty is
        // filled with the name.
        if (texts["Uid"]?.GetValue<string>() is not { Length: > 0 } uid)
            texts["Uid"] = uid = role["Name"]!.GetValue<string>();
        var things = new JsonObject { ["records"] = Cut(state, "records"), ["containers"] = Cut(state, "containers") };
        // Player.Own looks things up by the name of their type, hence the name as key.
        if (List(texts, "MailBox") is { } mails)
            things["own"] = new JsonObject { [nameof(MailBox)] = new JsonObject { [nameof(MailBox.Mails)] = mails } };
        // Bounties become rows of the game instead of the role's. One without an Id is passed
        // over, and of two with the same Id the later stays.
        foreach (var bounty in List(texts, "BountiesSet")?.ToArray() ?? [])
            if (bounty?["Id"]?.GetValue<string>() is { } id)
                Put(store, nameof(Bounty), id, bounty);
        state["Account"] = account;
        state["Slot"] = role["Index"]!.GetValue<int>();
        // Put writes the text at once, so all cutting and adding must be done before.
        Put(store, Profile.Kind, uid, state);
        Put(store, Profile.Things, uid, things);
    }

    static void TakeGuilds(JsonArray guilds, Store store)
    {
        foreach (var (at, guild) in guilds.Index())
        {
            if (guild is not JsonObject whole)
                continue;
            // Made from the place in the list, so a repeated import gives the same ids. An entry
            // that is no object leaves a gap: "old-0", then "old-2".
            var id = $"old-{at}";
            foreach (var packet in (Cut(whole, "Packets") as JsonArray)?.OfType<JsonObject>() ?? [])
                if (packet["Uid"]?.GetValue<string>() is { } uid)
                {
                    packet["Guild"] = id;
                    Put(store, nameof(Packet), uid, packet);
                }
            Put(store, nameof(Guild), id, whole);
        }
    }

    /// <summary>
    /// A JsonNode can have only one parent, so it must be removed here before it can go into
    /// another object.
    /// </summary>
    static JsonNode? Cut(JsonObject from, string name)
    {
        var part = from[name];
        from.Remove(name);
        return part;
    }

    /// <summary>Rows that were a property's text.</summary>
    static JsonArray? List(JsonObject texts, string name)
    {
        // The property holds JSON inside a string. A bad text costs this list alone, and the role
        // is still taken over.
        try
        {
            return Cut(texts, name)?.GetValue<string>() is { Length: > 0 } text ? JsonNode.Parse(text) as JsonArray : null;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            LogHelper.Error($"[Server] {name} of {texts["Uid"]} makes no sense and is left out: {e.Message}");
            return null;
        }
    }

    static void Put(Store store, string kind, string id, JsonNode value) => store.Put(kind, id, Encoding.UTF8.GetBytes(value.ToJsonString()));
}
