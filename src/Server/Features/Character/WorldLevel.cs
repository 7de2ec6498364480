namespace Vela.Server;

public partial class Player // how far the world has come, and how much faster those learn who are behind
{
    const float BonusForEachLevel = .1f;

    /// <summary>Scripted players of later grounds don't count, or all who play would learn faster because of them.</summary>
    int WorldLevel => World.Players.Where(static player => player is not ScriptedPlayer { Level: > ScriptedPlayer.RookLevel }).Select(static player => player.Level).Append(Level).Max();

    void UpdateLearning() => Object.Set("LvDiffExpRatio", Math.Clamp((WorldLevel - Level - Constant("WorldLevelWithoutBonus")) * BonusForEachLevel, 0, 1));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WORLD_LEVEL)]
    void OnAskedForWorldLevel(ValueList args)
    {
        UpdateLearning();
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_WORLD_LEVEL, 0, WorldLevel);
    }
}
