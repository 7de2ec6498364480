namespace Vela.Client;

public sealed partial class LuckyDrawPanel
{
    /// <summary>How a single draw is paid.</summary>
    public enum PayType { SpecItem, Free, Gold }

    /// <summary>What draws of a category cost, and the ways to draw. Opened with the panel.</summary>
    public abstract class DrawView(LuckyDrawCategory category, string luckyNum) : SubPanelLogic
    {
        protected UICommonBind bind { get; private set; } = null!;

        public override void OnInit()
        {
            bind = Get<UICommonBind>()!;
            BindButton(bind.Get<Button>("btn_buyone"), () => Role?.LuckyDrawOne(category));
            BindButton(bind.Get<Button>("btn_buyten"), () => Role?.LuckyDrawTen(category));
            bind.Get<Text>("BestAt")!.text = Local("LuckyDrawBestAt", GameConfigManager.GetIntVal("LuckyDrawBestAt"));
        }

        public override void OnOpen(Args? args)
        {
            if (args is not [LuckyDrawPanel panel] || Role is not { } role)
                return;
            panel.RefreshItemPool(category);
            Follow(RefreshMoney, role.luckyDrawRecordData, role.moneyData, role.BagChanges);
            RefreshMoney();
        }

        void RefreshMoney()
        {
            if (LuckyDrawConfigData.GetTpl(category) is not { } row || Role is not { } role)
                return;
            var (icon, price) = role.PriceOfDraw(row);
            BindIcon(bind.Get<UIImage>("Img_capital_one"), icon);
            bind.Get<UIImage>("Img_capital_one")!.sceneObject.SetActive(role.PayFor(category) != PayType.Free); // a coin beside it would be a price
            bind.Get<Text>("text_onetimecost")!.text = price;
            bind.Get<Text>("text_realcost")!.text = role.moneyData.MGold >= row.TenGold ? LabelTool.GreenString(row.TenGold.ToString()) : LabelTool.RedString(row.TenGold.ToString());
            bind.Get<Text>("text_totalcost")!.text = (row.OneGold * 10).ToString();
            var (luck, best) = (role.luckyDrawRecordData.GetLuckyValue(category), GameConfigManager.GetIntVal("LuckyDrawBestAt"));
            bind.Get<Text>(luckyNum)!.text = luck.ToString();
            foreach (var part in (ReadOnlySpan<string>)["LuckOf", "LuckBar", "BestAt"])
                bind.Get<SceneObject>(part)!.SetActive(best > 0);
            bind.Get<Text>("LuckOf")!.text = $"/{best}";
            bind.Get<UISlider>("LuckBar")!.InitValue(Math.Min((float)luck / Math.Max(best, 1), 1));
        }
    }

    public sealed class ItemDrawView() : DrawView(LuckyDrawCategory.ITEM_DRAW, "CapitalLuckyDrawNumOne")
    {
        public override void OnInit()
        {
            base.OnInit();
            BindButton(bind.Get<Button>("Btn_Explain"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["LuckyDraw"]));
        }
    }

    public sealed class RuneDrawView() : DrawView(LuckyDrawCategory.RUNE_DRAW, "CapitalLuckyDrawNumTwo")
    {
        public override void OnInit()
        {
            base.OnInit();
            BindButton(bind.Get<Button>("Btn_showgift"), static () => UIManager.CreatePanel<PreviewAwardPanel>(true, [GameConfigManager.GetStrVal("LuckyDrawRewardID")]));
        }
    }
}
