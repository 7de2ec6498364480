/*
 * Lets the role collect souls in the beast soul scene. OfferSoul sets a position check around each
 * fitting npc and returns the action that takes it away again. When a check is entered or left,
 * OnCrossBossShow updates _soulsNear and binds the one button to its last soul, and a tap runs
 * StartCrossBossGather.
 */
using static Vela.Client.PlayerMainPanel;

namespace Vela.Client;

public partial class CNpcObject
{
    /// <summary>Something to collect in the pool: whoever comes near can kneel beside it.</summary>
    [NpcScript(NpcScriptAttribute.Any)]
    Action? OfferSoul(NpcTpl info)
    {
        if (GameSceneManager.GetSceneMode() != SceneMode.BeastSoulScene || BeastSoulCollectData.GetTplByNpcId(info.ID) is null)
            return null;
        CRoleObject.AddCrossBossCheck(mstrIdent, this);
        return () => CRoleObject.RemoveCrossBossCheck(mstrIdent);
    }
}

public partial class CRoleObject // collects souls
{
    const string SoulButton = NpcBtnKey_SceneBosKey;
    const int SmallSouls = 1, EnoughOfThese = 100051, SomebodyIsAtIt = 160080;

    /// <summary>Those within reach; the button is for the last of them.</summary>
    readonly List<(CNpcObject Soul, BeastSoulCollectTpl Kind)> _soulsNear = [];

    static readonly Dictionary<string, CheckPos> crossBossCheckDic = [];

    /// <summary>The soul may be there before the role is.</summary>
    public static void AddCrossBossCheck(string id, CNpcObject soul)
    {
        if (crossBossCheckDic.ContainsKey(id) || BeastSoulCollectData.GetTplByNpcId(soul.mNpcInfo?.ID ?? 0) is not { } kind)
            return;
        // mRole is looked up when the check fires, not now; without a role at that moment nothing
        // happens.
        var check = new CheckPos(OnGround(soul.Position), near => ObjectManager.mRole?.OnCrossBossShow(near, soul, kind), kind.CollectRange, null);
        crossBossCheckDic.Add(id, check);
        CheckPosManager.Add(check);
    }

    public static void RemoveCrossBossCheck(string id)
    {
        if (!crossBossCheckDic.Remove(id, out var check))
            return;
        CheckPosManager.Remove(check);
        // Only OnCrossBossShow changes _soulsNear, so a soul that goes while the role stands
        // beside it must be left here, or it would stay on offer.
        if (check.isEnter)
            check.Leave();
    }

    internal void OnCrossBossShow(CheckPos check, CNpcObject soul, BeastSoulCollectTpl kind)
    {
        // Removing first keeps one entry for each soul and puts the newest last. With A and B
        // near, the button is B's; when B leaves, it is A's again.
        _soulsNear.Remove((soul, kind));
        if (check.isEnter)
            _soulsNear.Add((soul, kind));
        if (mPlayerMainPanel.Alive() is not { } main)
            return;
        if (_soulsNear is [.., var (next, nextKind)])
            main.ShowInteractiveBtn(SoulButton, false, _ => StartCrossBossGather(next, nextKind), null);
        else
            main.HideBtn(SoulButton, false);
    }

    void StartCrossBossGather(CNpcObject soul, BeastSoulCollectTpl kind)
    {
        // The limit itself is refused: with 3 allowed, counts 0 to 2 pass.
        if (beastSoulCollectRecData.GetValue(kind.ID).Count >= GameConfigManager.GetIntVal(kind.ID == SmallSouls ? "PoolComCollectCount" : "PoolCollectCount"))
            SystemText.ShowNoneSystemText(EnoughOfThese, null);
        else if (soul.ReadInt("IsCollecting") == 1)
            SystemText.ShowNoneSystemText(SomebodyIsAtIt, null);
        else
        {
            mDynamicUnit?.LookAt(soul.Position);
            Kneel(NpcBtnKey_CrossBoss, kind.CollectTime, // the server hears when it is broken off
                static _ => ObjectManager.mRole?.mPlayerMainPanel.Alive()?.HideBtn(SoulButton, false), null);
            // Sent right after Kneel is called, not from its callback.
            MessageHandler.OnLogicCrossCollect(Core.ObjectID.FromString(soul.mstrIdent));
        }
    }
}
