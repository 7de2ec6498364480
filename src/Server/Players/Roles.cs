namespace Vela.Server;

/// <summary>The roles that players have made, wherever they are now.</summary>
public sealed class Roles
{
    readonly World _world;
    readonly Dictionary<string, Profile> _byUid = [], _byName = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<string, List<Profile>> _byAccount = [];

    internal Roles(World world)
    {
        _world = world;
        foreach (var (id, text) in world.Store.ReadAll(Profile.Kind))
            if (Profile.Read(world, id, text) is { } profile)
                Take(profile);
    }

    void Take(Profile profile)
    {
        _byUid[profile.Uid] = profile;
        _byName[profile.Name] = profile;
        if (!_byAccount.TryGetValue(profile.Account, out var own))
            _byAccount[profile.Account] = own = [];
        own.Add(profile);
    }

    public IReadOnlyCollection<Profile> All => _byUid.Values;
    public Profile? Find(string uid) => _byUid.GetValueOrDefault(uid);
    public Profile? Named(string name) => _byName.GetValueOrDefault(name) is { } profile && profile.Name == name ? profile : null;

    /// <summary>A player has deleted that role. Those whom nobody plays may only not have come yet.</summary>
    internal bool IsNoMore(string uid) => Find(uid) is null && !IsPlayedByNobody(uid);

    /// <summary>Whoever is called so is played by nobody. Most have a name alone, which is their id, too; only theirs may have a space.</summary>
    bool IsPlayedByNobody(string name) => name.Contains(' ') || ScriptedPlayer.IsCalled(name) || _world.IsResident(name);

    /// <summary>In the order in which the player has them.</summary>
    public Profile[] Of(Account account) => [.. _byAccount.GetValueOrDefault(account.Name, []).OrderBy(static profile => profile.Slot)];

    /// <summary>Somebody has this name, in whatever letters.</summary>
    public bool IsTaken(string name) => _byName.ContainsKey(name) || IsPlayedByNobody(name) || _world.IsVillager(name);

    /// <summary>Makes a new one. False when the name is taken.</summary>
    /// <param name="slot">Its place among the player's.</param>
    public bool Create(Account account, int slot, string name, int job, int sex)
    {
        if (IsTaken(name))
            return false;
        var player = new Player(_world, client: null, new(_world, account.Name, slot));
        player.Create(name, job, sex);
        var id = player.Object.Long("RoleId");
        while (_byUid.ContainsKey(id.ToString()))
            id++;
        player.Object.Set("RoleId", id);
        player.Object.Set("Uid", id.ToString()); // names can change, and then belong to others
        player.Profile.Begin(player);
        Take(player.Profile);
        return true;
    }

    internal void Remove(Profile profile)
    {
        _byUid.Remove(profile.Uid);
        _byName.Remove(profile.Name);
        _byAccount[profile.Account].Remove(profile);
        profile.End();
    }

    /// <summary>Whoever calls this gives the role its new name.</summary>
    internal void Rename(Profile profile, string name)
    {
        _byName.Remove(profile.Name);
        _byName[name] = profile;
    }
}
