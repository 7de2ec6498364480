using System.Reflection;

namespace Vela.Client;

/// <summary>
/// Marks a method of <see cref="CNpcObject"/> that is called when somebody with this script has come, or anybody. What it returns, if
/// anything, is called when that one goes.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class NpcScriptAttribute(string script) : Attribute
{
    public const string Any = "*";

    public string Script => script;
}

public partial class CNpcObject // what it says, and what it offers to a role that comes near
{
    const float NearRole = 5;
    const int SpecialLines = 3;

    delegate Action? Welcome(CNpcObject npc, NpcTpl info);

    /// <summary>What happens near those of a script.</summary>
    static readonly ILookup<string, Welcome> Welcomes =
        typeof(CNpcObject).GetMethods(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.DeclaredOnly)
            .SelectMany(static method => method.GetCustomAttributes<NpcScriptAttribute>().Select(mark => (mark.Script, method.CreateDelegate<Welcome>())))
            .ToLookup(static mark => mark.Item1, static mark => mark.Item2);

    Action? _farewell;
    CNpcTalk? cNpcTalk;

    /// <summary>How a pet looks.</summary>
    public int servantAvatarID { get; private set; }

    void ShowNearRole(NpcTpl info)
    {
        foreach (var welcome in Welcomes[info.sScript].Concat(Welcomes[NpcScriptAttribute.Any]))
            _farewell += welcome(this, info);
        if (ObjectManager.mRole is { } role)
        {
            if (info.sButtonName.Length > 0)
            {
                var (scene, button) = (GameSceneManager.sceneID, info.sButtonName);
                if (!bAltarNpc(this) && !bShowStreetNpc(this) && button.Split(',') is [var number, var name, ..])
                    (scene, button) = (TemplateUtilTools.IntParse(number), name);
                role.AddNpcChecks(info.ID, Position, button, scene, mstrIdent, NearRole, bKidnapperNpc(this));
            }
            if (info.InteractType != 0)
                role.AddNpcDialogChecks(info.ID, Position, PlayerMainPanel.DialogIcon, GameSceneManager.sceneID, "", NearRole, false);
        }
        if (TemplateManager.GetTemplateData<NpcTalkData>()?.HasTemplate(info.ID) == true)
            (cNpcTalk = new(this)).StartTalk(mstrIdent);
    }

    /// <summary>Around the boss of a guild the client shows who strikes it hardest.</summary>
    [NpcScript("GuildBossNpc")]
    Action? ShowRanking(NpcTpl info)
    {
        var place = GameConfigManager.GetIntVal("BossRankRangeNpc");
        SpecialCullingManager.AddeSpecStaticUnit(place);
        return () => SpecialCullingManager.DelSpecStaticUnit(place);
    }

    void OnPropIsTalkChange()
    {
        if (ReadInt("IsTalk") is not 0 and var line)
            cNpcTalk?.ShowTalk(line % SpecialLines);
    }

    /// <summary>Each kind of pet has its own lines.</summary>
    void OnPropServantAvatarChange()
    {
        var before = servantAvatarID;
        servantAvatarID = ReadInt("ServantAvatar");
        if (bObjIsPet(this) && before != servantAvatarID)
        {
            DeleteObjModel(); // the body asks for another one
            RefreshPlateName();
        }
        if (bBattleNpc(this))
            SeatServant();
        if (!bObjIsPet(this))
            return;
        cNpcTalk?.StopTalk(this);
        CheckServantTalk();
    }

    void CheckServantTalk()
    {
        if (cNpcTalk is null && bIsPetAndOfRole(this) && TemplateManager.GetTemplateData<NpcTalkData>()?.HasTemplate(servantAvatarID) == true)
            cNpcTalk = new(this);
        cNpcTalk?.StartTalk(mstrIdent);
    }

    /// <summary>What burns or smokes on a trap ends with it.</summary>
    void EndEffects()
    {
        if (mVisualTrans.Alive() is not { } root)
            return;
        for (var i = root.childCount - 1; i >= 0; i--)
            Effects.DestroyEffect(0, root.GetChild(i).sceneObject);
    }

    public override void OnRemoveObjectBefore(bool bImmediatelyDelete)
    {
        if (mNpcInfo is { } info)
        {
            // The client's own figure stays where it is, and so does what it offers.
            if (ObjectManager.mRole is { } role && !(info.sScript == "FunctionNpc" && IsContainTaskNpc(info.ID)))
            {
                role.RemoveNpc(info.ID, mstrIdent);
                role.RemoveNpcDialog(info.ID, mstrIdent);
            }
            ObjectManager.mRole?.ClearSelectedNpc(this);
            cNpcTalk?.StopTalk(this);
        }
        ForgetAward();
        if (mstrScript == "TrapNpc")
            EndEffects();
        HideRank();
        HideFlagEffect();
        _farewell?.Invoke();
        _farewell = null;
        base.OnRemoveObjectBefore(bImmediatelyDelete);
    }
}
