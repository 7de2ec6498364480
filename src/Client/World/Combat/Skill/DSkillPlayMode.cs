/*
 * Sets up assets, effects and tables, then shows a skill on a single loaded figure. Init stores
 * the skill and starts the tables, whose end leads to LoadFigure; the figure itself comes through
 * a callback, and until then Play and Stop do nothing. Frame drives the skills, assets and
 * assembler, and UnInit takes all down again.
 */
using Vela.Client.Templates;

namespace Vela.Skill;

/// <summary>Shows one skill on a figure outside the game, for tools. Whoever has it brings the skill, and plays it as often as he likes.</summary>
public sealed class DSkillPlayMode : Script
{
    const int FramesPerSecond = 30;

    DSkillData? _data;
    SceneObject? _figure;

    static DSkillControl Skills => Instance.Get<DSkillControl>()!;

    public string? GetSkillID() => _data.Alive()?.skillID;

    /// <summary>The figure shows it now.</summary>
    public bool IsPlaying => _figure != null && GetSkillID() is { } skill && Skills.GetFrameEventWorker(skill, _figure.InstanceId.ToString()) is not null;

    public void Init(DSkillData data)
    {
        _data = data;
        GameWindow.TargetFrameRate = FramesPerSecond;
        AssetManager.Init();
        Skills.Init();
        Instance.Get<DEffectControl>()!.Init();
        var tables = new TemplateLoader();
        foreach (var table in (ReadOnlySpan<string>)["StrPool", "EffectResource", "SkillMain", "SkillUpgradeConfig", "Avatar", "ResourceConfig", "RoleConfig", "AnimatorConfig"])
            tables.AddData(table);
        tables.StartLoadResourceScriptObjects(LoadFigure);
    }

    void LoadFigure()
    {
        // UnInit may have cleared the skill while the tables were loading.
        if (_data.Alive() is not { } data)
            return;
        if (AvatarData.GetTpl(data.avatarId) is not { } row)
        {
            LogHelper.ErrorFormat("[Create Ins] is error, avatar id : {0}", data.avatarId);
            return;
        }
        var look = new AssemblerControl.AssembleRoleForCustom { callback = model => _figure = model };
        look.SetData(row);
        Instance.Get<AssemblerControl>()!.LoadModel(look);
    }

    protected override void Frame()
    {
        Skills.Update();
        AssetManager.Update();
        Instance.Get<AssemblerControl>()!.AssembleUpdate();
    }

    public void Play()
    {
        // No caster goes along, so entities fly but report no hits, and events that ask for the
        // role as caster do nothing.
        if (_data != null && _figure != null)
            Skills.PlaySkill(_data, _figure, _figure.transform.position, _figure.transform.forward);
    }

    public void Stop()
    {
        // With no caster the key is the figure's InstanceId, the same under which Play began it.
        if (_data != null && _figure != null)
            Skills.StopSkill(_data.skillID, _figure, null);
    }

    public void UnInit()
    {
        // This comes before the figure is destroyed and cleared, since the play is found by the
        // figure's key.
        Stop();
        EngineObject.Destroy(_figure);
        (_data, _figure) = (null, null);
        Skills.UnInit();
        Instance.Get<DEffectControl>()!.UnInit();
        TemplateManager.UnInit();
        AssetManager.UnInit();
    }
}
