namespace Vela.Client;

/// <summary>What a villager may say when somebody comes to talk.</summary>
public sealed class NpcSoundsTpl : ITemplate<string>
{
    /// <summary>The number of the NPC.</summary>
    public string Id = "";
    /// <summary>Numbers of sounds, separated by commas.</summary>
    public string Sounds = "";

    string[] _soundId = [];

    public string[] soundId => _soundId;

    public void Init() => _soundId = Sounds.Split(',');
    public string GetKey() => Id;
}

public sealed class NpcSoundsData : TemplateDict<string, NpcSoundsTpl>;
