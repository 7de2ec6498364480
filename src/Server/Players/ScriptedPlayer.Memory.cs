using System.Text.Json.Nodes;

namespace Vela.Server;

/// <summary>What somebody whom nobody plays has with players; see <see cref="Protocol.ServerSchema.Remember"/>.</summary>
public sealed class Memory : Kept
{
    /// <summary>The scene in which it lives; 0 for those who are always known.</summary>
    public int Home { get; set; }
    public JsonObject What { get; set; } = [];
}

public sealed partial class ScriptedPlayer // forgets nobody when the game is closed
{
    byte[] _before = [];

    /// <summary>In another scene there may be somebody like it, whom players mean by this name.</summary>
    bool IsMeant => World.KnownById(Uid) == Profile;

    byte[] Memories => SavedRole.WriteThing(Object, World.Schema.IsRemembered);

    /// <summary>Before anybody meets it.</summary>
    void RememberPlayers()
    {
        if (World.Rows<Memory>().Find(Uid) is { } memory)
        {
            SavedRole.LoadThing(memory.What, Object, this);
            Learn();
        }
        _before = Memories;
    }

    /// <summary>Something of it has changed, and may be worth remembering.</summary>
    internal void KeepMemory()
    {
        if (World.IsMaking)
            return; // it hasn't met anybody yet
        var now = Memories;
        if (_before.AsSpan().SequenceEqual(now) || !IsMeant)
            return;
        _before = now;
        if (World.Rows<Memory>().Find(Uid) is not { } memory)
            World.Rows<Memory>().Add(memory = new() { Id = Uid, Home = _home?.Kind.ID ?? 0 });
        memory.What = (JsonObject)JsonNode.Parse(now)!;
        memory.Changed();
    }
}
