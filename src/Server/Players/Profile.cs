using System.Text.Json;

namespace Vela.Server;

/// <summary>
/// Somebody as others may know them, here or away. A role that nobody plays stays stored until <see cref="Player"/> is asked for, so lists and rankings should go by
/// the properties, which are always here.
/// </summary>
public sealed class Profile
{
    internal const string Kind = "Roles", Things = "Things";

    readonly World _world;
    readonly LGameObject _stored = new(); // properties as they were when the role left
    Player? _player; // in the world, or changed since it was stored
    WeakReference<Player>? _away;
    bool _isChanged, _hasNewThings, _isUnreadable, _isNoMore;

    /// <summary>Somebody whom nobody plays.</summary>
    internal Profile(Player player) => (_world, _player) = (player.World, player);

    /// <summary>A role that somebody has made.</summary>
    internal Profile(World world, string account, int slot) => (_world, Account, Slot) = (world, account, slot);

    /// <summary>Who plays the role, and its place among that account's; empty for those whom nobody plays.</summary>
    public string Account { get; } = "";
    internal int Slot { get; }

    Player? Known => _player ?? (_away?.TryGetTarget(out var player) == true ? player : null);

    public IGameObject Object => Known?.Object ?? (IGameObject)_stored;
    public string Uid => Object.Text("Uid") is { Length: > 0 } uid ? uid : Name;
    public string Name => Object.Text("Name");
    public int Level => Object.Int("Level");
    /// <summary>In the world, and not only known.</summary>
    public bool IsOnline => _player is { IsOnline: true };
    /// <summary>When it was last seen, in seconds.</summary>
    public long LastSeen => (IsOnline ? _world.Milliseconds : Object.Long(Server.Player.LastPlayed)) / 1000;

    /// <summary>Nobody plays it.</summary>
    public bool IsScripted => Account.Length == 0;

    /// <summary>Id, name, level, job, sex, power and guild: how records of others begin.</summary>
    internal Args Introduction => [Uid, new WideStr(Name), Level, Object.Int("Job"), Object.Int("Sex"), Object.Int("BattleAbility"), new WideStr(Object.Text("GuildName"))];

    /// <summary>All of it. Whoever is away comes out of the store, which takes time; what changes then lasts, too.</summary>
    public Player Player
    {
        get
        {
            if (Known is { } known)
                return known;
            var player = new Player(_world, client: null, this);
            try
            {
                Load(player);
            }
            catch (Exception e) when (e is JsonException or InvalidDataException)
            {
                LogHelper.Exception(e);
                _isUnreadable = true; // it must not be stored without its things
            }
            _away = new(player); // not before: what it had counts as no change
            player.PrepareGuild();
            return player;
        }
    }

    /// <summary>For a role of this text; nothing when that makes no sense.</summary>
    internal static Profile? Read(World world, string id, byte[] text)
    {
        var leftOut = new List<string>();
        Profile? profile = null;
        try
        {
            using var json = JsonDocument.Parse(text);
            profile = new(world, json.RootElement.GetProperty("Account").GetString()!, json.RootElement.GetProperty("Slot").GetInt32());
            SavedRole.ReadProperties(json.RootElement, profile._stored, world.Schema, leftOut);
            if (profile.Name.Length == 0 || profile.Uid != id || profile.Level == 0)
                throw new InvalidDataException("nobody is like that");
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or InvalidDataException or KeyNotFoundException or FormatException)
        {
            profile = null;
            leftOut.Add("all of it");
        }
        if (leftOut.Count > 0)
            world.Miss(text, Kind, id, leftOut);
        return profile;
    }

    /// <summary>It was never in the world.</summary>
    internal void Begin(Player player)
    {
        (_away, _hasNewThings) = (new(player), true);
        Changed(player, things: true);
        Put();
    }

    /// <summary>The role is no more. Whoever still has to do with it, as its team, changes nothing that lasts.</summary>
    internal void End()
    {
        foreach (var kind in (string[])[Kind, Things])
            _world.Store.Put(kind, Uid, null);
        if (_player is not null)
            Release();
        GiveUp();
        _isNoMore = true;
    }

    /// <summary>Gives the role to a session. Throws when it is damaged.</summary>
    internal Player Enter(Session session)
    {
        Put(); // somebody may have changed it a moment ago
        var player = new Player(_world, session, this);
        Load(player);
        (_player, _away) = (player, null);
        return player;
    }

    void Load(Player player)
    {
        Copy(_stored, player.Object);
        if (_isNoMore)
            return;
        var leftOut = new List<string>();
        var text = _world.Store.Read(Things, Uid);
        SavedRole.ReadThings(text, player, leftOut);
        if (leftOut.Count > 0)
            _world.Miss(text!, Things, Uid, leftOut);
    }

    static void Copy(IGameObject from, IGameObject to)
    {
        var names = ValueList.Get();
        from.GetPropList(names);
        for (var i = 0; i < names.GetCount(); i++)
            if (names.GetString(i, "") is var name && from.QueryProp(name) is { } value && !ObjectProperties.IsInitial(name, value))
                to.SetProp(name, value.Clone());
        names.Release();
    }

    /// <summary>Something of it is new. Whoever has left and come back is another object: the one before no longer counts.</summary>
    internal void Changed(Player player, bool things)
    {
        if (player != Known || _isNoMore)
            return;
        _hasNewThings |= things;
        if (_isChanged)
            return;
        (_player, _isChanged) = (player, true);
        _world.Keep(this, Put);
    }

    void Put()
    {
        if (!_isChanged || _isUnreadable || _player is not { } player)
            return;
        if (IsScripted)
        {
            _isChanged = _hasNewThings = false;
            (player as ScriptedPlayer)?.KeepMemory();
            return;
        }
        _world.Store.Put(Kind, Uid, SavedRole.WriteProperties(player.Object, Account, Slot));
        if (_hasNewThings)
            _world.Store.Put(Things, Uid, SavedRole.WriteThings(player));
        _isChanged = _hasNewThings = false;
        if (!player.HasClient)
            Release();
    }

    /// <summary>Nobody plays it any more.</summary>
    internal void Leave()
    {
        Put();
        if (_player is not null)
            Release();
        _away = null; // as long as it was played it had a client
    }

    /// <summary>It wasn't to be: nothing of it counts.</summary>
    internal void GiveUp() => (_player, _isChanged, _hasNewThings) = (null, false, false);

    void Release()
    {
        _stored.Reset();
        Copy(_player!.Object, _stored);
        (_away, _player) = (new(_player), null);
    }
}
