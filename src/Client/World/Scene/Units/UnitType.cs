namespace Vela.Client;

/// <summary>What kind of thing somebody put into a scene. The numbers stand in its files.</summary>
public static class UnitType
{
    public const int UnitType_General = 0, UnitType_Light = 1, UnitType_Camera = 2, UnitType_Effect = 3, UnitType_Sound = 4, UnitType_AmbienceSphere = 5, UnitType_Npc = 6;

    /// <summary>What reads and makes things of this kind; none where there is nothing special to read.</summary>
    public static UnitParser? GenUnitParser(int type) => type switch
    {
        UnitType_General => new UnitParser(),
        UnitType_Light => new LightParser(),
        UnitType_Effect => new EffectParser(),
        UnitType_Npc => new NPCParser(),
        _ => null,
    };

    public static string GetTypeName(int type) => type switch
    {
        UnitType_Light => "灯光",
        UnitType_Camera => "摄像机",
        UnitType_Effect => "特效",
        UnitType_Sound => "声源",
        UnitType_AmbienceSphere => "环境球",
        UnitType_Npc => "Npc",
        _ => "普通类型",
    };

    /// <summary>By what it has: a light, a camera or the mark of an npc; -1 for none of these.</summary>
    public static int GetTypeByComponent(SceneObject thing) =>
        thing.Get<Light>().IsAlive() ? UnitType_Light : thing.Get<Camera>().IsAlive() ? UnitType_Camera : thing.Get<SceneCore.Npc>().IsAlive() ? UnitType_Npc : -1;

    /// <summary>By the layer on which it lies.</summary>
    public static int GetType(int layer, SceneObject thing) => layer switch
    {
        GameLayer.Layer_Light when thing.Get<Light>().IsAlive() => UnitType_Light,
        GameLayer.Layer_Camera => UnitType_Camera,
        GameLayer.Layer_Effect => UnitType_Effect,
        GameLayer.Layer_Sequencer => UnitType_AmbienceSphere,
        GameLayer.Layer_NPC => UnitType_Npc,
        _ => UnitType_General,
    };
}
