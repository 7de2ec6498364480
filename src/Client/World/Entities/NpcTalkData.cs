namespace Vela.Client;

/// <summary>What somebody says to nobody in particular. Lines are keys of texts, with ';' between them.</summary>
public sealed class NpcTalkTpl : ITemplate<int>
{
    /// <summary>A kind of NPC, or the look of the role's pet.</summary>
    public int NpcID;
    /// <summary>Seconds between two lines, roughly.</summary>
    public int TalkCD;
    public int TalkHP;
    /// <summary>Where it says them, for one that says them on its way: "x,y,z;x,y,z".</summary>
    [TemplateStrPool] public string TalkPosition = "";
    [TemplateStrPool] public string TalkData = "";
    /// <summary>Said when the server asks for it.</summary>
    [TemplateStrPool] public string SpeTalkData = "";
    /// <summary>A <see cref="CNpcTalk.NpcTalkType"/>.</summary>
    public int NpcTalkType;

    public int GetKey() => NpcID;
}

public sealed class NpcTalkData : TemplateDict<int, NpcTalkTpl>;
