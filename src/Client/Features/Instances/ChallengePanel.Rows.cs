/*
 * Draws the single rows of the boss panel's lists from the values that each is opened with.
 * BossRow keeps the key that a tap hands back; LairRow.OnOpen fixes the order of drawing and
 * leaves the level, its text, the warning and the time to LevelOf, WriteLevel, Judge and ShowTime,
 * which the rows of the different kinds fill in. PersonBossItem stands beside these, since it is
 * opened with numbers and not with a WildBossInfo. The rows for drops and for a boss's powers have
 * no key to hand back.
 */
namespace Vela.Client;

public sealed partial class ChallengePanel // the rows of its lists
{
    /// <summary>Whoever waits somewhere. A tap on the row hands its key to the panel.</summary>
    public abstract class BossRow<T> : SubPanelLogic
    {
        Action<T>? togCallback;

        /// <summary>
        /// For a class an unset key is null and the tap does nothing. For int, T? is plain int, so
        /// an unset key is 0 and is still handed on.
        /// </summary>
        protected T? Key { get; set; }

        public void SetTogCallback(Action<T>? callback) => togCallback = callback;
        public void SetChosen(bool chosen) => Show("Chosen", chosen);

        public override void OnInit()
        {
            base.OnInit();
            BindButton(Child<Button>("Button"), () =>
            {
                if (Key is { } key)
                    togCallback?.Invoke(key);
            }, ButtonAniType.none);
        }

        public override void OnRefresh(Args? args) => OnOpen(args);

        protected void ShowNpc(NpcTpl npc)
        {
            BindIcon(Child<UIImage>("icon"), npc.sPicture);
            Write("Txt_name", GetString(npc.ID, StringType.NpcName));
        }
    }

    /// <summary>One who comes back: where it lives, whether it is worth going, and when it is there.</summary>
    public abstract class LairRow : BossRow<WildBossInfo>
    {
        public override void OnOpen(Args? args)
        {
            base.OnOpen(args);
            // FuncNpcData goes before NpcData. The list may be longer, as VipBossItem passes its
            // three values through; an npc in neither table ends the drawing here.
            if (args is not [WildBossInfo boss, ..] || (FuncNpcData.GetTpl(boss.npcID) ?? NpcData.GetTpl(boss.npcID)) is not { } npc)
                return;
            Key = boss;
            ShowNpc(npc);
            var level = LevelOf(boss, npc);
            Write("Tex_lv", WriteLevel(level));
            Show("Level", !BeastSoulCollectData.IsInTplByNpcId(boss.npcID));
            Judge(level);
            ShowTime(boss);
        }

        protected abstract int LevelOf(WildBossInfo boss, NpcTpl npc);
        protected virtual string WriteLevel(int level) => Local("49", level);

        /// <summary>
        /// ChallengeMaxLevel is how far a boss may be above the role, ChallengeMinLevel how far
        /// below it the reward stops. With 50, 30 and a role of 100, a boss of 151 is a danger and
        /// one of 70 brings nothing, while 71 to 150 show neither mark. Level 0 never shows
        /// NorewardImg.
        /// </summary>
        protected virtual void Judge(int level)
        {
            var own = Role?.mLevel ?? 0;
            var isDanger = own + GameConfigManager.GetIntVal("ChallengeMaxLevel") < level;
            Show("DangerImg", isDanger);
            Show("NorewardImg", !isDanger && level > 0 && own >= level + GameConfigManager.GetIntVal("ChallengeMinLevel"));
        }

        protected virtual void ShowTime(WildBossInfo boss) => Write("Tex_cooldown", boss.State);
    }

    public class WildBossItem : LairRow
    {
        public override void OnOpen(Args? args)
        {
            base.OnOpen(args);
            Write("Txt_scene", GetString(Key?.sceneID ?? 0, StringType.SceneName));
        }

        /// <summary>
        /// Without a template the level is 0, which keeps NorewardImg hidden.
        /// </summary>
        protected override int LevelOf(WildBossInfo boss, NpcTpl npc) => TemplateManager.GetTemplateData<SceneBossData>()?.GetBossItem(boss.npcID)?.LevelLimit ?? 0;
    }

    /// <summary>In the pool one only collects in some places: they have no level.</summary>
    public sealed class PoolBossItem : WildBossItem
    {
        protected override int LevelOf(WildBossInfo boss, NpcTpl npc) => TemplateManager.GetTemplateData<BeastSoulBossData>()?.GetBossItem(boss.npcID)?.LevelLimit ?? 0;

        protected override void Judge(int level)
        {
            // The base sets both marks, so the second can be hidden only after it.
            base.Judge(level);
            Show("NorewardImg", false);
        }
    }

    /// <summary>Opened with the boss, whether its floor has hours of its own, and the floor.</summary>
    public class VipBossItem : LairRow
    {
        bool bFix;

        protected virtual StringType FloorNames => StringType.Challengeplies;

        public override void OnOpen(Args? args)
        {
            if (args is not [WildBossInfo, bool isFixed, int floorIndex])
                return;
            // Set before the base is called, because base.OnOpen ends in ShowTime, which reads it.
            bFix = isFixed;
            base.OnOpen(args);
            // The index counts from 0 and the names from 1.
            Write("Tex_floor", GetString(floorIndex + 1, FloorNames));
        }

        protected override int LevelOf(WildBossInfo boss, NpcTpl npc) => npc.Level;
        protected override string WriteLevel(int level) => level.ToString();

        protected override void ShowTime(WildBossInfo boss)
        {
            // A floor with fixed hours says only whether the boss is there, by LastTime being 0 or
            // not; the other floors show the cooldown.
            Show("Refresh", bFix);
            Show("Cooldown", !bFix);
            if (bFix)
                Write("Tex_refresh", boss.LastTime == 0 ? LabelTool.GreenString(Local("593")) : LabelTool.RedString(Local("592")));
            else
                base.ShowTime(boss);
        }
    }

    public sealed class AbyssBossItem : VipBossItem
    {
        protected override StringType FloorNames => StringType.ChallengeAbyss;

        public override void OnOpen(Args? args)
        {
            base.OnOpen(args);
            // A missing key or template counts as no cost, and the text is emptied, so a reused
            // row keeps no old one.
            var cost = TemplateManager.GetTemplateData<KillNpcFagData>()?.GetTemplate(Key?.npcID ?? 0, allowNull: true)?.ConsumeFag ?? 0;
            Write("Txt_fag", cost > 0 ? Local("BossStrength", cost) : "");
        }
    }

    /// <summary>One whom the role fights alone, by the number of its row and the place in the list.</summary>
    public sealed class PersonBossItem : BossRow<int>
    {
        public override void OnOpen(Args? args)
        {
            base.OnOpen(args);
            if (args is not [int id, int index] || BossCoppyConfigData.GetTpl(id) is not { } boss || NpcData.GetTpl(boss.NpcId) is not { } npc)
                return;
            Key = index;
            ShowNpc(npc);
            Write("Txt_scene", GetString(boss.SceneID, StringType.SceneName));
            // The level shown is lower than OpenLv by the offset: 120 with an offset of 20 is
            // written as 100.
            Write("Tex_lv", Local("49", boss.OpenLv - GameConfigManager.GetIntVal("VipBossOffsetLv")));
        }
    }

    /// <summary>Who has found what, and where.</summary>
    public sealed class DropInfoItem : SubPanelLogic
    {
        public override void OnInit()
        {
            base.OnInit();
            // Added once for the row's life; in OnOpen each new drop would add another handler.
            Child<TextPic>("Txt_content").onHrefClick.Add(ChatModule.OnClickUrl);
        }

        public override void OnOpen(Args? args)
        {
            base.OnOpen(args);
            if (args is not [BossDropBroadInfo drop, int index])
                return;
            BindIcon(Get<UIImage>(), index % 2 == 1 ? "common_bg_common_001" : "common_battlefield_select");
            Write("Txt_date", UtilTools.ConvertSecsToSecend(drop.killTime));
            // Quality and star go into one number: quality 4 with star 2 gives 42.
            var item = UtilsItem.GetItemInfo(drop.itemId, drop.quality * 10 + drop.star);
            var text = Child<TextPic>("Txt_content");
            text.Close();
            text.text = Local("503", LinkTo(drop), LabelTool.GreenString(GetString(drop.sceneId, StringType.SceneName)), LabelTool.GreenString(GetString(drop.bossId, StringType.NpcName)), UtilsItem.GetColorName(item));
            BindButton(Child<Button>("Btn_check"), () => Instance.Get<ShowTip>()!.ShowItemTip(item, ShowTip.OpenType.RangTip));
        }

        static string LinkTo(BossDropBroadInfo drop)
        {
            // 0 holds the level's place in the url, so that the values after it keep theirs.
            const int unknownLevel = 0;
            return new ChatUrl(ChatUrl.UrlType.Name, "", drop.name, ChatModule.GenerateUrl([(int)ChatUrl.UrlType.Name, drop.name, unknownLevel, drop.vipLevel, drop.sex, drop.job, drop.guildName]), TextColors.Name).Format();
        }
    }

    /// <summary>One of a boss's powers: its name and value.</summary>
    public sealed class BossPropInfoItem : SubPanelLogic
    {
        public override void OnOpen(Args? args)
        {
            base.OnOpen(args);
            if (args is not [string power, long value])
                return;
            Write("TexPropName", Local(power));
            Write("TexPropValue", value.ToString());
        }
    }
}
