namespace Vela.Client;

/// <summary>Finds the row of a figure by its script and number, which may stand in any of three tables.</summary>
public static class NPCManager
{
    // Answers are kept, also that there is none: kinds are asked for again and again.
    static readonly Dictionary<(string Script, int Id), NpcTpl?> s_mapNpcTplCache = [];

    /// <summary>The tables were read anew.</summary>
    public static void Init() => s_mapNpcTplCache.Clear();

    public static NpcTpl? GetObjectInfo(string script, int npcId)
    {
        if (script.Length == 0 || npcId == 0)
            return null;
        if (s_mapNpcTplCache.TryGetValue((script, npcId), out var known))
            return known;
        var found = Find<NpcData>(script, npcId) ?? Find<FuncNpcData>(script, npcId) ?? Find<TrapNpcData>(script, npcId);
        if (found is null)
            LogHelper.ErrorFormat("[GetObjectInfo] is error, npc id is {0}, script is {1}", npcId, script);
        return s_mapNpcTplCache[(script, npcId)] = found;
    }

    static NpcTpl? Find<T>(string script, int npcId) where T : TemplateDict<int, NpcTpl> =>
        TemplateManager.GetTemplateData<T>()?.GetTemplate(npcId, allowNull: true) is { } row && row.sScript == script ? row : null;

    public static int GetObjectLevel(int npcId) => GetRow(npcId)?.Level ?? 0;
    public static int GetObjectResouce(int npcId) => GetRow(npcId)?.AvatarId ?? 0;

    static NpcTpl? GetRow(int npcId) =>
        TemplateManager.GetTemplateData<NpcData>() is { } monsters ? monsters.GetTemplate(npcId) : TemplateManager.GetTemplateData<FuncNpcData>()?.GetTemplate(npcId);
}
